import type { OpenChat } from '@/chat/openChat';
import { isContextSheet } from '@/chat/state/chatIdentity';

/** Whether the chat is about a file, an app or another resource. */
export const useHasContext = (chat: OpenChat): boolean =>
  [
    chat.fileContext.use((file) => file !== null),
    chat.appContext.use((app) => app !== null),
    chat.record.use((record) => Boolean(record?.context_kind)),
    isContextSheet(chat),
  ].includes(true);
