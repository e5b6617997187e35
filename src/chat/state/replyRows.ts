import { settledReply } from '@/conversations/reply/replyContent';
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
export const settleAssistantBubble = (row: ChatRow): ChatRow =>
  row.role === 'assistant' ? settledReply(row) : row;
