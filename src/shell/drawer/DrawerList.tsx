import { type ReactElement, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { FlatList, Platform, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { DrawerEntry } from './drawerEntries';
import { ListEnd, type ListReading } from './ListEnd';
import { useThreadPaging } from './useDrawerData';

const FOOT = 8;
const ENTRY_HEIGHT = 40;
/** Of the places above the list. */
const HEADER_HEIGHT = 224;
/** The panel has slid in by then. */
const OPENED_MS = 400;
/** Room for the buttons that float over the list. */
const ABOVE_ACTIONS = 68;

/** A browser would take a swipe to the side for scrolling, too, and the panel would not follow it. */
const scrollsUpAndDown: object | false = Platform.OS === 'web' && { touchAction: 'pan-y' };

type DrawerListProps = {
  entries: readonly DrawerEntry[];
  header: ReactElement | null;
  selecting: boolean;
  /** Of the thread with which the selection began. */
  firstPickTop: number | null;
  reading: ListReading;
  /** The list stands still while a menu points to a row. */
  held: boolean;
  renderEntry: (entry: DrawerEntry) => ReactElement;
};

export function DrawerList(props: DrawerListProps) {
  const { entries, header, selecting, firstPickTop, reading, held, renderEntry } = props;
  const { bottom } = useSafeAreaInsets();
  // Before its first rows, an empty list would be at its end.
  const { loadMore, listEvents, seen } = useThreadPaging(reading.hasMore && !reading.first);
  const { height } = useWindowDimensions();

  // What can't be seen yet would only keep the panel from opening.
  const [opened, setOpened] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setOpened(true), OPENED_MS);
    return () => clearTimeout(timer);
  }, []);

  // While threads are picked, other rows stand above them: the first pick must not get out of sight.
  const list = useRef<FlatList<DrawerEntry>>(null);
  useLayoutEffect(() => {
    if (firstPickTop === null) return;
    const scrollTo = (offset: number) => list.current?.scrollToOffset({ offset, animated: false });
    const before = seen.offset;
    scrollTo(Math.max(0, firstPickTop - seen.visible / 2));
    return () => scrollTo(before);
  }, [firstPickTop, seen]);

  return (
    <FlatList
      ref={list}
      data={entries}
      renderItem={({ item }) => renderEntry(item)}
      keyExtractor={({ key }) => key}
      ListHeaderComponent={header}
      ListFooterComponent={<ListEnd {...reading} loadMore={loadMore} />}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      scrollEnabled={!held}
      scrollEventThrottle={16}
      initialNumToRender={Math.ceil((height - HEADER_HEIGHT) / ENTRY_HEIGHT)}
      maxToRenderPerBatch={20}
      windowSize={opened ? 5 : 1}
      style={[styles.list, scrollsUpAndDown]}
      contentContainerStyle={[
        styles.rows,
        { paddingBottom: Math.max(bottom, 12) + (selecting ? ABOVE_ACTIONS : FOOT) },
      ]}
      {...listEvents}
    />
  );
}

/** The frame around what has the focus would be cut off at the edges of the list. */
const RING = 3;

const styles = StyleSheet.create({
  list: { flex: 1, marginHorizontal: -RING },
  rows: { paddingHorizontal: RING },
});
