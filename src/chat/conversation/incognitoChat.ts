import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import { forgetIncognitoChat, markIncognitoChat } from '@/cache/incognitoChats';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { queryClient } from '@/cache/queryClient';
import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { clearDraft, keepAnswers } from '@/chat/draft/draft';
import { takeBackUpload } from '@/chat/draft/stagedUploads';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat, NEW_CHAT, stillShown, tempRequested } from '@/chat/state/chatIdentity';
import { hasRows } from '@/chat/transcript/useHasRows';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import { liveTranscript } from '@/conversations/transcript/recentChatCaches';
import { t } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { updateReloading } from '@/update/carry-over/reloadFlags';
import { forgetCallIn } from '@/voice/call/session/voiceCall';

const FIRST_BEAT_MS = 15_000;
const BEAT_MS = 120_000;

/** The incognito chats that are to be deleted when their screen goes. */
const openIds = new WeakMap<OpenChat, string>();

/** Those that go on in another conversation: nobody is told that the empty one is deleted. */
const replaced = new WeakSet<OpenChat>();

/** Draws the caller anew when that changes. */
export function useIncognito({ incognitoChosen, incognitoFlagged }: OpenChat): boolean {
  const isChosen = incognitoChosen.use();
  return incognitoFlagged.use() || isChosen;
}

/** Incognito chats are deleted when they are left: only one that was made here for a new talk may become one. */
export const mayBeIncognito = (chat: OpenChat) =>
  tempRequested(chat) && (isNewChat(chat) || chat.createdHere.get());

/** Switches it on or off, as long as nothing was said. */
export function toggleIncognito(chat: OpenChat) {
  const isEmpty = !hasRows(chat) && !chatOutbox(chat).state.get().items.length;
  if (!isEmpty || !mayBeIncognito(chat)) return;
  const turnsOn = !isIncognito(chat);
  if (!turnsOn) forgetIncognitoChat(chat.conversationId.get());
  chat.incognitoChosen.set(turnsOn);
  if (!chat.incognitoFlagged.get()) return;
  // What the server has as an incognito conversation never becomes another one.
  chat.incognitoFlagged.set(false);
  goOnIn(chat, NEW_CHAT);
}

/** The empty chat gets another conversation, into which goes what stands in its composer. */
function goOnIn(chat: OpenChat, conversationId: string) {
  for (const file of chat.draft.get().files) takeBackUpload(chat, file);
  chat.surroundings.setParameters({ id: conversationId });
}

/**
 * The server learns with the first message that a chat is incognito. What begins otherwise needs a conversation that
 * was made as one. False when there is none.
 */
export async function hideFromStart(chat: OpenChat): Promise<boolean> {
  if (!chat.incognitoChosen.get() || chat.incognitoFlagged.get() || hasRows(chat)) return true;
  const isShown = stillShown(chat);
  try {
    const { id } = await api.createConversation('', chat.parameters.get().project, true);
    if (!isShown() || !chat.incognitoChosen.get() || hasRows(chat)) {
      void deleteUnusedChat(id);
      return false;
    }
    const isThere = new Promise<boolean>((resolve) => {
      const stop = chat.conversationId.subscribe(() => {
        stop();
        resolve(chat.conversationId.get() === id);
      });
    });
    replaced.add(chat);
    goOnIn(chat, id);
    if (!(await isThere)) return false;
    chat.incognitoFlagged.set(true);
    return true;
  } catch {
    if (isShown()) chat.surroundings.toast.show(t('conversations.createFailed'), 'error');
    return false;
  }
}

/** Takes an incognito chat off this device, where nothing of it may stay, and off the server. */
async function discardIncognitoChat({ surroundings: { toast } }: OpenChat, id: string, announces = true) {
  if (updateReloading()) return;
  forgetCallIn(id);
  liveTranscript.keepOnly((other) => other !== id);
  await forgetConversation(queryClient, id);
  const isGone = await api.deleteConversation(id).then(
    () => true,
    (error: unknown) => isNotFound(error),
  );
  void queryClient.invalidateQueries({ queryKey: ['threads'] });
  if (!announces) return;
  if (isGone) toast.success(t('chat.incognitoDeleted'));
  else toast.error(t('common.deleteFailed'));
}

/** Ends the chat for good, and begins an ordinary one. */
export function endIncognitoChat(chat: OpenChat, announces = true) {
  const id = openIds.get(chat);
  openIds.delete(chat);
  // Before it counts as an ordinary chat, whose draft is kept.
  clearDraft(chat);
  keepAnswers(chat, null);
  chat.incognitoFlagged.set(false);
  chat.incognitoChosen.set(false);
  if (id) void discardIncognitoChat(chat, id, announces);
  chat.surroundings.openNewChat();
}

/** The server keeps an incognito chat only as long as somebody tells it that the chat is open. */
function incognitoHeartbeat(chat: OpenChat, id: string): () => void {
  let wasAlive = false;
  let isOver = false;
  const beat = async () => {
    const answer = await api.noteIncognitoAlive(id);
    if (isOver) return;
    if (answer === 'ok') wasAlive = true;
    if (answer !== 'gone' || !wasAlive || openIds.get(chat) !== id) return;
    stop();
    chat.surroundings.toast.info(t('chat.incognitoExpired'));
    endIncognitoChat(chat, false);
  };
  let interval: ReturnType<typeof setInterval> | undefined;
  const first = setTimeout(() => {
    void beat();
    interval = setInterval(beat, BEAT_MS);
  }, FIRST_BEAT_MS);
  const stopListening = appState.subscribe((phase) => phase === 'active' && void beat());
  const stop = () => {
    isOver = true;
    clearTimeout(first);
    clearInterval(interval);
    stopListening();
  };
  return stop;
}

/** Keeps an incognito chat alive while it is open and out of everything that is stored, and deletes it afterwards. */
export function followIncognito(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  let stopBeating: (() => void) | undefined;
  const look = () => {
    const isOn = isIncognito(chat);
    const isKept = isOn && !isNewChat(chat);
    if (isKept && !openIds.has(chat)) {
      markIncognitoChat(id);
      // What was stored before the server told what kind of chat this is.
      deleteCachedAiMessages(id).catch(() => {});
    }
    if (isKept) openIds.set(chat, id);
    else openIds.delete(chat);
    const beats = isKept && (chat.chatRows.get().length > 0 || chat.voiceRows.get().length > 0);
    if (beats) stopBeating ??= incognitoHeartbeat(chat, id);
    else {
      stopBeating?.();
      stopBeating = undefined;
    }
  };
  const values = [chat.incognitoChosen, chat.incognitoFlagged, chat.chatRows, chat.voiceRows];
  const stops = values.map((value) => value.subscribe(look));
  look();
  return () => {
    for (const stop of stops) stop();
    stopBeating?.();
    const left = openIds.get(chat);
    openIds.delete(chat);
    const announces = !chat.isGone && !replaced.delete(chat);
    if (left) void discardIncognitoChat(chat, left, announces);
  };
}
