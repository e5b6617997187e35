import { type ReactElement, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { FlatList, Platform, StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { DrawerEntry } from './drawerEntries';
import { ListEnd, type ListLoading } from './ListEnd';
import { useThreadPaging } from './useDrawerData';

// Heights are in points.
const BOTTOM_PADDING = 8;
const ENTRY_HEIGHT = 40;
const HEADER_HEIGHT = 224;
const OPENING_MS = 400;
const SPACE_FOR_ACTIONS = 68;

/** Lets the drawer follow horizontal swipes; browsers would scroll instead. */
const VERTICAL_SCROLLING: object | false = Platform.OS === 'web' && { touchAction: 'pan-y' };

type DrawerListProps = {
  entries: readonly DrawerEntry[];
  header: ReactElement | null;
  selecting: boolean;
  /** List offset of the thread whose menu started the selection. Null outside of selection mode. */
  firstPickTop: number | null;
  loading: ListLoading;
  menuOpen: boolean;
  renderEntry: (entry: DrawerEntry) => ReactElement;
};

export function DrawerList(props: DrawerListProps) {
  const { entries, header, selecting, firstPickTop, loading, menuOpen, renderEntry } = props;
  const { bottom } = useSafeAreaInsets();
  // An empty list counts as scrolled to its end, and would load more.
  const { loadMore, listEvents, viewport } = useThreadPaging(loading.hasMore && !loading.isFirstLoad);
  const { height } = useWindowDimensions();

  // Rows outside the view are rendered only once the panel has opened, because they would delay it.
  const [opened, setOpened] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setOpened(true), OPENING_MS);
    return () => clearTimeout(timer);
  }, []);

  // Selection mode lists more rows, so the list is scrolled to keep the first selected row visible.
  const list = useRef<FlatList<DrawerEntry>>(null);
  useLayoutEffect(() => {
    if (firstPickTop === null) return;
    const scrollTo = (offset: number) => list.current?.scrollToOffset({ offset, animated: false });
    const before = viewport.offset;
    scrollTo(Math.max(0, firstPickTop - viewport.height / 2));
    return () => scrollTo(before);
  }, [firstPickTop, viewport]);

  return (
    <FlatList
      ref={list}
      data={entries}
      renderItem={({ item }) => renderEntry(item)}
      keyExtractor={({ key }) => key}
      ListHeaderComponent={header}
      ListFooterComponent={<ListEnd {...loading} loadMore={loadMore} />}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      scrollEnabled={!menuOpen}
      scrollEventThrottle={16}
      initialNumToRender={Math.ceil((height - HEADER_HEIGHT) / ENTRY_HEIGHT)}
      maxToRenderPerBatch={20}
      windowSize={opened ? 5 : 1}
      style={[styles.list, VERTICAL_SCROLLING]}
      contentContainerStyle={[
        styles.rows,
        { paddingBottom: Math.max(bottom, 12) + (selecting ? SPACE_FOR_ACTIONS : BOTTOM_PADDING) },
      ]}
      {...listEvents}
    />
  );
}

/** Extra width on both sides, so that the list doesn't clip the focus ring of its rows. */
const FOCUS_RING_WIDTH = 3;

const styles = StyleSheet.create({
  list: { flex: 1, marginHorizontal: -FOCUS_RING_WIDTH },
  rows: { paddingHorizontal: FOCUS_RING_WIDTH },
});
