import { useCallback, useLayoutEffect, useMemo } from 'react';
import { ApprovalCard } from '@/approvals/ApprovalCard';
import { ScrolledIntoView } from '@/chat/screen/reply/ScrolledIntoView';
import { useQueuedTurns } from '@/chat/screen/rows/QueuedTurns';
import {
  onDragStart,
  onScrollSettled,
  onTranscriptContentSize,
  onTranscriptLayout,
  onTranscriptScroll,
} from '@/chat/scrolling/listEvents';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { useIsLive } from '@/chat/state/run';
import { noteRowsDrawn } from '@/chat/state/streamedText';
import { rowKey } from '@/chat/transcript/displayItems';
import { mountedItems } from '@/chat/transcript/mountedItems';
import { mountedTopRows } from '@/chat/transcript/rowWindow';
import { useWaitingForReply } from '@/chat/transcript/useWaitingForReply';
import { useLocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { releaseSelectionHolds } from '@/render/selectable-text/selectionHold';
import { useColumn } from '@/ui/layout/contentColumn';
import { READING_WIDTH } from '@/ui/layout/windowSizes';
import { RowList, type RowListHandle, type ScrollMetrics } from '@/ui/list/RowList';
import { MeasuredRow } from './MeasuredRow';
import { TranscriptFooter } from './TranscriptFooter';
import { useCachedPictures } from './useCachedPictures';

function useBotAsking(): boolean {
  const chat = useChat();
  const confirm = useLocalToolConfirm(chat.conversationId.use());
  return chat.record.use(isBotChat) && confirm !== undefined;
}

const renderRow = (row: ChatRow) => <MeasuredRow row={row} />;

export function TranscriptList() {
  const chat = useChat();
  const column = useColumn(READING_WIDTH);
  const rows = chat.chatRows.use();
  const live = useIsLive(chat);
  const spoken = chat.voiceRows.use();
  const windowRows = chat.windowRows.use();
  const editedId = chat.editTarget.use((target) => target?.questionId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what the rows of the list are made of
  const items = useMemo(() => mountedItems(chat), [chat, rows, live, spoken, windowRows, editedId]);

  useCachedPictures(items);

  // biome-ignore lint/correctness/useExhaustiveDependencies: measures how long new rows take to be laid out
  useLayoutEffect(() => noteRowsDrawn(chat), [chat, rows]);
  const queuedTurns = useQueuedTurns();
  const isWaiting = useWaitingForReply();
  const isPinned = chat.pinBlank.use((blank) => blank !== null);
  const leastHeight = chat.leastListHeight.use();
  const isBotAsking = useBotAsking();
  const setList = useCallback(
    (list: RowListHandle | null) => {
      chat.views.list = list;
    },
    [chat],
  );
  return (
    <RowList
      ref={setList}
      rows={items}
      renderRow={renderRow}
      keyOf={rowKey}
      initialRows={mountedTopRows(items.length, chat.views.mountCap)}
      column={column}
      minContentHeight={leastHeight}
      footer={
        (isWaiting || isPinned || isBotAsking || queuedTurns !== undefined) && (
          <TranscriptFooter isWaiting={isWaiting}>
            {isBotAsking && (
              <ScrolledIntoView>
                <ApprovalCard conversationId={chat.conversationId.get()} />
              </ScrolledIntoView>
            )}
            {queuedTurns}
          </TranscriptFooter>
        )
      }
      onScroll={(metrics: ScrollMetrics) => onTranscriptScroll(chat, metrics)}
      onDragStart={() => {
        releaseSelectionHolds();
        onDragStart(chat);
      }}
      onScrollSettled={(metrics: ScrollMetrics) => onScrollSettled(chat, metrics)}
      onViewportHeight={(height: number) => onTranscriptLayout(chat, height)}
      onContentHeight={(height: number) => onTranscriptContentSize(chat, height)}
    />
  );
}
