import { useCallback, useLayoutEffect } from 'react';
import { FlatList, type ListRenderItem, StyleSheet } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { noteRowsDrawn } from '@/chat/reply/deltaBuffer';
import { TranscriptRow } from '@/chat/rows/TranscriptRow';
import {
  onDragStart,
  onScrollSettled,
  onTranscriptContentSize,
  onTranscriptLayout,
  onTranscriptScroll,
} from '@/chat/scrolling/scrollPosition';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { space } from '@/ui/theme/scales';
import { displayItems, rowKey } from './displayItems';
import { TOP_MOUNTED_ROWS } from './rowWindow';

const renderRow: ListRenderItem<ChatRow> = ({ item }) => <TranscriptRow row={item} />;
const KEEPS_PLACE = { minIndexForVisible: 0 };

/** The messages in reading order. Rows that stayed the same aren't drawn again. */
export function TranscriptList() {
  const chat = useChat();
  const column = useColumn(READING_WIDTH);
  const rows = chat.chatRows.use((all) => all);
  const revealed = chat.revealed.use((shown) => shown);
  chat.liveReply.use((live) => live);

  // biome-ignore lint/correctness/useExhaustiveDependencies: measures how long new rows take to be laid out
  useLayoutEffect(() => noteRowsDrawn(chat), [chat, rows]);
  const setList = useCallback(
    (list: FlatList<ChatRow> | null) => {
      chat.listRef = list;
    },
    [chat],
  );
  return (
    <FlatList
      ref={setList}
      data={displayItems(chat, rows)}
      renderItem={renderRow}
      keyExtractor={rowKey}
      style={{ opacity: revealed ? 1 : 0 }}
      contentContainerStyle={[styles.content, column]}
      showsVerticalScrollIndicator={false}
      keyboardDismissMode="interactive"
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={KEEPS_PLACE}
      removeClippedSubviews={false}
      initialNumToRender={TOP_MOUNTED_ROWS}
      maxToRenderPerBatch={4}
      windowSize={7}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => onTranscriptScroll(chat, nativeEvent)}
      onScrollBeginDrag={() => onDragStart(chat)}
      onScrollEndDrag={() => onScrollSettled(chat)}
      onMomentumScrollEnd={() => onScrollSettled(chat)}
      onLayout={({ nativeEvent }) => onTranscriptLayout(chat, nativeEvent.layout.height)}
      onContentSizeChange={(_, height) => onTranscriptContentSize(chat, height)}
    />
  );
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    paddingHorizontal: space.lg,
    paddingTop: space.lg,
    paddingBottom: space.xl,
    gap: space.lg,
  },
});
