import { readRefused } from '@/api/request/refusedReads';
import { createEvent } from '@/lib/event';

const gone = createEvent<[conversationId: string]>();
/** Chats of other users, in which the signed-in user is a guest. */
const guestChats = new Set<string>();

/** Called when the server has refused a chat: it was deleted, or the user has lost access. */
export const onChatGone = gone.subscribe;
export const noteChatGone = (conversationId: string) => gone.emit(conversationId.toLowerCase());

/** Emitted when the user has deleted a chat on this device. */
export const chatDeleted = createEvent<[conversationId: string]>();

const CONVERSATION_PATH =
  /^\/conversations\/([\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12})(?:\/messages)?(?:\?|$)/i;

export function noteChatReadFailure(path: string, status: number, message: string) {
  const isGone =
    (status === 403 && message.startsWith('Access denied')) ||
    (status === 404 && message === 'Conversation not found');
  const id = isGone && CONVERSATION_PATH.exec(path)?.[1];
  if (id) noteChatGone(id);
}
readRefused.subscribe(noteChatReadFailure);

export function noteGuestChat(conversationId: string, guest: boolean) {
  const id = conversationId.toLowerCase();
  if (guest) guestChats.add(id);
  else guestChats.delete(id);
}

export const isGuestChat = (conversationId: string) => guestChats.has(conversationId.toLowerCase());
