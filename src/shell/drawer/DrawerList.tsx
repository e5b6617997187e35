import { type ReactElement, useCallback } from 'react';
import { FlatList, Platform, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import { ListEnd, type ListReading } from './ListEnd';
import type { ThreadRows } from './threads/useThreadRows';
import { useThreadPaging } from './useDrawerData';

const FOOT = 8;
/** Room for the buttons that float over the list. */
const ABOVE_ACTIONS = 68;

/** A browser would take a swipe to the side for scrolling, too, and the panel would not follow it. */
const scrollsUpAndDown: object | false = Platform.OS === 'web' && { touchAction: 'pan-y' };

type DrawerListProps = {
  threads: readonly ThreadItem[];
  header: ReactElement | null;
  selecting: boolean;
  reading: ListReading;
  /** The list stands still while a menu points to a row. */
  held: boolean;
  renderThread: ThreadRows['renderThread'];
};

export function DrawerList({ threads, header, selecting, reading, held, renderThread }: DrawerListProps) {
  const { bottom } = useSafeAreaInsets();
  const { loadMore, listEvents } = useThreadPaging(reading.hasMore);
  const renderItem = useCallback(({ item }: { item: ThreadItem }) => renderThread(item), [renderThread]);
  return (
    <FlatList
      data={threads}
      renderItem={renderItem}
      keyExtractor={threadKey}
      ListHeaderComponent={header}
      ListFooterComponent={<ListEnd {...reading} loadMore={loadMore} />}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      scrollEnabled={!held}
      scrollEventThrottle={64}
      initialNumToRender={20}
      maxToRenderPerBatch={20}
      windowSize={9}
      style={[styles.list, scrollsUpAndDown]}
      contentContainerStyle={{ paddingBottom: Math.max(bottom, 12) + (selecting ? ABOVE_ACTIONS : FOOT) }}
      {...listEvents}
    />
  );
}

const styles = StyleSheet.create({ list: { flex: 1 } });
