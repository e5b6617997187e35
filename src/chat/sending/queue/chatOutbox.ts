import { createOutbox, type Outbox, openOutbox } from '@/cache/outbox/outboxStore';
import type { OpenChat } from '@/chat/openChat';
import { memoize } from '@/lib/memoize';

/** Of an incognito chat nothing reaches the device: its messages wait as long as the screen. */
const temporaryOutbox = memoize((_: OpenChat) => createOutbox(null));

export const isIncognito = (chat: OpenChat) => chat.incognitoChosen.get() || chat.incognitoFlagged.get();

/** The messages of the chat that are not known to be on the server. */
export const chatOutbox = (chat: OpenChat): Outbox =>
  isIncognito(chat) ? temporaryOutbox(chat) : openOutbox(chat.user.id, chat.conversationId.get());
