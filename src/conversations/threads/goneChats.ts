import { readRefused } from '@/api/request/refusedReads';
import { createEvent } from '@/lib/event';
import { createStore } from '@/lib/store';

const gone = createEvent<[conversationId: string]>();
/** Chats of other users, in which the signed-in user is a guest. */
const guestChats = new Set<string>();

/** Called when the server has refused a chat: it was deleted, or the user has lost access. */
export const onChatGone = gone.subscribe;
export const noteChatGone = (conversationId: string) => gone.emit(conversationId.toLowerCase());

/** The ids of chats that the user deletes, or has deleted, on this device. What wasn't sent there goes with them. */
export const chatsDeletedHere = createStore<ReadonlySet<string>>(new Set());
/** Emitted when the server has deleted such a chat. */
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
