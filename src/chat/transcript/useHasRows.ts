import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, useWaitingMessages } from '@/chat/outbox/chatOutbox';

/** An old reply stays visible until its question has a new one. */
const hasOldReply = (waiting: readonly OutboxRow[]) => waiting.some(({ oldReply }) => oldReply);

export const hasRows = (chat: OpenChat): boolean =>
  chat.chatRows.get().length > 0 ||
  chat.voiceRows.get().length > 0 ||
  hasOldReply(chatOutbox(chat).state.get().items);

export function useHasRows(chat: OpenChat): boolean {
  chat.chatRows.use((rows) => rows.length > 0);
  chat.voiceRows.use((rows) => rows.length > 0);
  useWaitingMessages(chat);
  return hasRows(chat);
}
