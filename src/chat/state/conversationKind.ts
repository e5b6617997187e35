import type { Conversation } from '@/api/records/conversation';
import type { OpenChat } from '@/chat/openChat';
import { tempRequested } from './chatIdentity';

type Kind = Pick<Conversation, 'kind'> | null;

/** Bots answer in it instead of the assistant. */
export const isBotChat = (record: Kind) => record?.kind === 'bot_dm' || record?.kind === 'bot_group';

/** A chat beside the account's main one. What is known of it counts more than what the route says. */
export const isTempChat = (chat: OpenChat) => chat.tempKind.get() ?? tempRequested(chat);

/** Draws the caller anew when the kind gets known. */
export function useTempChat(chat: OpenChat): boolean {
  const isKnownAs = chat.tempKind.use();
  const isAsked = chat.parameters.use(({ temp }) => temp === '1');
  return isKnownAs ?? isAsked;
}
