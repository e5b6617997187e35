import { useCallback, useLayoutEffect, useMemo } from 'react';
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
import { useQueuedTurns } from '@/chat/sending/queue/QueuedTurns';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { RowList, type RowListHandle, type ScrollMetrics } from '@/ui/list/RowList';
import { rowKey } from './displayItems';
import { mountedItems } from './mountedItems';
import { mountedTopRows } from './rowWindow';

const renderRow = (row: ChatRow) => <TranscriptRow row={row} />;

/** The messages in reading order. Rows that stayed the same aren't drawn again. */
export function TranscriptList() {
  const chat = useChat();
  const column = useColumn(READING_WIDTH);
  const rows = chat.chatRows.use((all) => all);
  const live = chat.liveReply.use((on) => on);
  const windowRows = chat.windowRows.use((count) => count);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what the rows of the list are made of
  const items = useMemo(() => mountedItems(chat), [chat, rows, live, windowRows]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: measures how long new rows take to be laid out
  useLayoutEffect(() => noteRowsDrawn(chat), [chat, rows]);
  const queuedTurns = useQueuedTurns();
  const setList = useCallback(
    (list: RowListHandle | null) => {
      chat.listRef = list;
    },
    [chat],
  );
  return (
    <RowList
      ref={setList}
      rows={items}
      renderRow={renderRow}
      keyOf={rowKey}
      initialRows={mountedTopRows(items.length, chat.mountCapRef)}
      column={column}
      footer={queuedTurns}
      onScroll={(metrics: ScrollMetrics) => onTranscriptScroll(chat, metrics)}
      onDragStart={() => onDragStart(chat)}
      onScrollSettled={(metrics: ScrollMetrics) => onScrollSettled(chat, metrics)}
      onViewportHeight={(height: number) => onTranscriptLayout(chat, height)}
      onContentHeight={(height: number) => onTranscriptContentSize(chat, height)}
    />
  );
}
