import type { Conversation } from '@/api/records/conversation';
import type { OpenChat } from '@/chat/openChat';
import { tempRequested } from './chatIdentity';

type Kind = Pick<Conversation, 'kind'> | null;

export const isBotChat = (record: Kind) => record?.kind === 'bot_dm' || record?.kind === 'bot_group';

/** Any chat except the account's main one. What the server says takes precedence over the route. */
export const isTempChat = (chat: OpenChat) => chat.tempKind.get() ?? tempRequested(chat);

export function useTempChat(chat: OpenChat): boolean {
  const serverAnswer = chat.tempKind.use();
  const isRequested = chat.parameters.use(({ temp }) => temp === '1');
  return serverAnswer ?? isRequested;
}
