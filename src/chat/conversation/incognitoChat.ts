import { api } from '@/api/api';
import { deleteIncognitoChat } from '@/cache/deleteIncognitoChats';
import { forgetIncognitoChat, markIncognitoChat } from '@/cache/incognitoChats';
import { clearIncognitoMedia } from '@/cache/media/mediaFolder';
import { deleteCachedAiMessages } from '@/cache/messages/messageFiles';
import { queryClient } from '@/cache/queryClient';
import { clearDraft, setHalfAnswers } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat, NEW_CHAT, tempRequested } from '@/chat/state/chatIdentity';
import { hasRows } from '@/chat/transcript/useHasRows';
import { forgetConversation } from '@/conversations/messages/forgetConversation';
import type { PickedFile } from '@/files/pickedFile';
import { t } from '@/i18n/translation';
import { appState } from '@/platform/system/appState';
import { updateReloading } from '@/update/carry-over/reloadFlags';
import { continueInConversation, ensureIncognitoConversation, wasReplaced } from './incognitoConversation';

const FIRST_BEAT_MS = 15_000;
const BEAT_MS = 120_000;

/** Incognito conversations that exist on the server, and are deleted when their chat is left. */
const openIds = new WeakMap<OpenChat, string>();

export function useIncognito({ incognitoChosen, incognitoFlagged }: OpenChat): boolean {
  const isChosen = incognitoChosen.use();
  return incognitoFlagged.use() || isChosen;
}

/**
 * Whether the chat was begun on this screen, or is incognito already. Others can't become incognito, because
 * leaving an incognito chat deletes it.
 */
export const mayBeIncognito = (chat: OpenChat) =>
  tempRequested(chat) && (isNewChat(chat) || chat.createdHere.get() || chat.incognitoFlagged.get());

const isKnownToServer = ({ incognitoFlagged, incognitoId, conversationId }: OpenChat) =>
  incognitoFlagged.get() || incognitoId === conversationId.get();

export function toggleIncognito(chat: OpenChat) {
  const isEmpty = !hasRows(chat) && !chatOutbox(chat).state.get().items.length;
  if (!isEmpty || !mayBeIncognito(chat)) return;
  const turnsOn = !isIncognito(chat);
  if (!turnsOn) forgetIncognitoChat(chat.conversationId.get());
  chat.incognitoChosen.set(turnsOn);
  // The server can't turn an incognito conversation into an ordinary one.
  if (isKnownToServer(chat)) continueInConversation(chat, NEW_CHAT);
}

async function discardIncognitoChat({ surroundings: { toast } }: OpenChat, id: string, showsResult: boolean) {
  if (updateReloading()) return;
  void clearIncognitoMedia();
  await forgetConversation(queryClient, id);
  const isGone = await deleteIncognitoChat(id).then(
    () => true,
    () => false,
  );
  void queryClient.invalidateQueries({ queryKey: ['threads'] });
  if (!showsResult) return;
  if (isGone) toast.success(t('chat.incognitoDeleted'));
  else toast.error(t('common.deleteFailed'));
}

/** Deletes the conversation and opens an ordinary new chat. */
export function endIncognitoChat(chat: OpenChat, { showsResult = true } = {}) {
  const id = openIds.get(chat);
  openIds.delete(chat);
  // Cleared while the chat is still incognito: the draft of an ordinary chat would be stored.
  clearDraft(chat);
  setHalfAnswers(chat, null);
  chat.incognitoFlagged.set(false);
  chat.incognitoChosen.set(false);
  if (id) void discardIncognitoChat(chat, id, showsResult);
  chat.surroundings.openNewChat();
}

/** The server deletes incognito chats that no client reports as open. */
function incognitoHeartbeat(chat: OpenChat, id: string): () => void {
  let wasAlive = false;
  let isOver = false;
  const beat = async () => {
    const answer = await api.noteIncognitoAlive(id);
    if (isOver) return;
    if (answer === 'ok') wasAlive = true;
    if (answer !== 'gone' || !wasAlive || openIds.get(chat) !== id) return;
    stop();
    if (!hasRows(chat)) {
      // A reload has reset the user's choice of incognito.
      chat.incognitoChosen.set(true);
      return continueInConversation(chat, NEW_CHAT);
    }
    chat.surroundings.toast.info(t('chat.incognitoExpired'));
    endIncognitoChat(chat, { showsResult: false });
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

/** Keeps an incognito conversation alive on the server while it is open, and deletes it afterwards. */
export function followIncognito(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  let stopBeating: (() => void) | undefined;
  let files: readonly PickedFile[] = [];
  const update = () => {
    const isOn = isIncognito(chat);
    const isOnServer = isOn && !isNewChat(chat);
    if (isOnServer && !openIds.has(chat)) {
      markIncognitoChat(id);
      deleteCachedAiMessages(id).catch(() => {});
    }
    if (isOnServer) openIds.set(chat, id);
    else openIds.delete(chat);
    const needsHeartbeat = isOnServer && (hasRows(chat) || isKnownToServer(chat));
    if (needsHeartbeat) stopBeating ??= incognitoHeartbeat(chat, id);
    else {
      stopBeating?.();
      stopBeating = undefined;
    }
  };
  /**
   * Files are uploaded while the first message is being written. The conversation is created as incognito before,
   * because the server would otherwise learn that only from the message.
   */
  const prepareForFiles = () => {
    if (isNewChat(chat) || !isIncognito(chat) || chat.draft.get().files === files) return;
    files = chat.draft.get().files;
    if (files.length) void ensureIncognitoConversation(chat);
  };
  const values = [chat.incognitoChosen, chat.incognitoFlagged, chat.chatRows, chat.voiceRows];
  const stops = [
    ...values.map((value) => value.subscribe(update)),
    ...[chat.draft, chat.incognitoChosen].map((value) => value.subscribe(prepareForFiles)),
  ];
  update();
  prepareForFiles();
  return () => {
    for (const stop of stops) stop();
    stopBeating?.();
    const openId = openIds.get(chat);
    openIds.delete(chat);
    const showsResult = !chat.isGone && !wasReplaced(chat);
    if (openId) void discardIncognitoChat(chat, openId, showsResult);
  };
}
