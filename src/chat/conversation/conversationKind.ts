import type { Conversation } from '@/api/records/conversation';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, isTemporaryRequested } from '@/chat/opening/chatIdentity';

type Kind = Pick<Conversation, 'kind'> | null;

/** Bots answer in it instead of the assistant. */
export const isBotChat = (record: Kind) => record?.kind === 'bot_dm' || record?.kind === 'bot_group';

/** A chat beside the account's main one. */
export const isTempChat = (chat: OpenChat) => isTemporaryRequested(chat) || chat.tempKind.get() === true;

/** The one chat with the assistant that every account has. */
export const isMainChat = (chat: OpenChat) =>
  !isNewChat(chat) && !isTemporaryRequested(chat) && chat.tempKind.get() === false;

/** Draws the caller anew when the kind gets known. */
export function useTempChat(chat: OpenChat): boolean {
  const isKnownAs = chat.tempKind.use((kind) => kind);
  const isAsked = chat.parameters.use(({ temp }) => temp === '1');
  return isAsked || isKnownAs === true;
}
