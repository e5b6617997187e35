import { api } from '@/api/api';
import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { takeBackUpload } from '@/chat/draft/stagedUploads';
import type { OpenChat } from '@/chat/openChat';
import { NEW_CHAT, stillShown } from '@/chat/state/chatIdentity';
import { isIncognitoUnsent } from '@/chat/state/conversationState';
import { perChat } from '@/chat/state/perChat';
import { adoptDraftSelection } from '@/computers/run-location/localDeviceSelection';

/** Chats that moved on to another conversation: the user isn't told that the empty one was deleted. */
const replacedChats = new WeakSet<OpenChat>();
/** Whether the chat has moved on since the last call. */
export const wasReplaced = (chat: OpenChat) => replacedChats.delete(chat);

/** Moves the screen and its draft to another conversation, or to a new chat. */
export function continueInConversation(chat: OpenChat, conversationId: string) {
  replacedChats.add(chat);
  for (const file of chat.draft.get().files) takeBackUpload(chat, file);
  adoptDraftSelection(
    chat.conversationId.get(),
    conversationId === NEW_CHAT ? chat.newChatKey : conversationId,
  );
  chat.surroundings.setParameters({ id: conversationId });
}

const untilConversationChanges = (chat: OpenChat, id: string) =>
  new Promise<boolean>((resolve) => {
    const stop = chat.conversationId.subscribe(() => {
      stop();
      resolve(chat.conversationId.get() === id);
    });
  });

async function createIncognitoConversation(chat: OpenChat): Promise<boolean> {
  const isShown = stillShown(chat);
  const { id } = await api.createConversation('', chat.parameters.get().project, true);
  if (!isShown() || chat.startingSend.get() || !isIncognitoUnsent(chat)) {
    void deleteUnusedChat(id);
    return isShown() && !isIncognitoUnsent(chat);
  }
  chat.incognitoId = id;
  const isShownNext = untilConversationChanges(chat, id);
  continueInConversation(chat, id);
  return isShownNext;
}

const runningCreations = perChat(() => ({ promise: null as Promise<boolean> | null }));

/**
 * The server learns from the first message that a chat is incognito. A call or an upload before that message
 * needs a conversation that was created as incognito. Returns false if that fails.
 */
export async function ensureIncognitoConversation(chat: OpenChat): Promise<boolean> {
  if (!isIncognitoUnsent(chat)) return true;
  const running = runningCreations(chat);
  running.promise ??= createIncognitoConversation(chat)
    .catch(() => false)
    .finally(() => {
      running.promise = null;
    });
  return running.promise;
}
