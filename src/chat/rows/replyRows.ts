import type { ChatRow } from '@/conversations/transcript/chatRow';

/** A reply of which there is nothing to see. */
export const isEmptyReplyPlaceholder = (row: ChatRow): boolean =>
  row.role === 'assistant' &&
  !row.persisted &&
  !row.errored &&
  !row.text &&
  !row.tools?.length &&
  !row.thinking?.trim() &&
  !row.plan?.length &&
  !row.attachments?.length &&
  !row.metadata?.notice;

/** The reply as it stands once nothing of it runs any more. */
export function settleAssistantBubble(row: ChatRow): ChatRow {
  if (row.role !== 'assistant') return row;
  const isRunning = row.tools?.some(({ status }) => status === 'running');
  if (!isRunning && !row.pending && !row.thinkingRunning && !row.modelStatus && !row.compacting) return row;
  return {
    ...row,
    pending: false,
    thinkingRunning: false,
    modelStatus: null,
    compacting: false,
    tools: isRunning
      ? row.tools?.map((tool) => (tool.status === 'running' ? { ...tool, status: 'unknown' } : tool))
      : row.tools,
  };
}
