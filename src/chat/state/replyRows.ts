import { settledReply } from '@/conversations/reply/replyContent';
import type { ChatRow } from '@/conversations/transcript/chatRow';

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

export const settleAssistantBubble = (row: ChatRow): ChatRow =>
  row.role === 'assistant' ? settledReply(row) : row;
