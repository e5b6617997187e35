import { settledReply } from '@/conversations/reply/replyContent';
import type { ChatRow } from '@/conversations/transcript/chatRow';

/** Whether nothing of the reply has arrived yet. */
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

/** Marks a reply as no longer running. */
export const settleAssistantBubble = (row: ChatRow): ChatRow =>
  row.role === 'assistant' ? settledReply(row) : row;
