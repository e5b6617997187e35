import { api } from '@/api/api';
import { ignoreGone, retryOnce } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { undeletedIncognitoIds } from './incognitoChats';
import { retryUntilAnswered } from './queryRetries';

const LONGEST_WAIT_MS = 5000;

async function deleteOnServer(id: string) {
  if (!undeletedIncognitoIds.has(id)) return;
  await api.deleteConversation(id).catch(ignoreGone);
  undeletedIncognitoIds.delete(id);
}

/** Tries until the server answers. If the app ends before, the server deletes the chat after half an hour. */
export function deleteIncognitoChat(id: string): Promise<void> {
  const ownerId = session.getUserId();
  return retryUntilAnswered(
    () => deleteOnServer(id),
    () => session.getUserId() === ownerId,
  );
}

/** For users who sign out: afterwards, nobody could delete their chats. Never fails. */
export async function deleteIncognitoChatsNow(): Promise<void> {
  const { signal, cleanup } = createAbortScope(null, LONGEST_WAIT_MS);
  const deletions = [...undeletedIncognitoIds].map((id) => retryOnce(() => deleteOnServer(id)));
  await untilAborted(Promise.allSettled(deletions), signal).catch(() => {});
  cleanup();
}
