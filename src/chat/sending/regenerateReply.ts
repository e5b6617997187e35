import { api } from '@/api/api';
import { isDefinitelyOffline } from '@/api/connection/reconnects';
import { requestAiDataConsent } from '@/api/request/gates/gateRequesters';
import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';
import { queryClient } from '@/cache/queryClient';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { EditTarget } from '@/chat/draft/unsavedEdit';
import { readNewestPage, showSavedRows } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox } from '@/chat/outbox/chatOutbox';
import { outboxCallbacks, reportQueueSaveFailed } from '@/chat/outbox/outboxCallbacks';
import { type Turn, turnOfReply } from '@/chat/replies/lastReply';
import { showOldReply } from '@/chat/replies/replyState';
import { startReply } from '@/chat/replies/startReply';
import { pinRow, scrollToBottom } from '@/chat/scrolling/rowPin';
import { isChatUserSignedIn, stillShown } from '@/chat/state/chatIdentity';
import { changeRows, rowById } from '@/chat/state/rowChanges';
import { beginRun, isLive } from '@/chat/state/run';
import { draftsWritten } from '@/composer/drafts/composerDrafts';
import { registerLocalUserMessage } from '@/conversations/activity/localSends';
import { liveAttachmentBlocks } from '@/conversations/feed/running-replies/liveUserMessages';
import { cachedMessages, messagesKey, setCachedMessages } from '@/conversations/messages/messagesQuery';
import { oldReplyOf } from '@/conversations/reply/replyContent';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { nextId } from '@/conversations/transcript/localIds';
import { t } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { selectionAsync } from '@/platform/screen/haptics';
import { messageOfRow } from './messageOfRow';
import { messageOf, runRequestOf } from './messageParts';
import { pendingReplyRow, userRowOf } from './optimisticRows';
import { readyToSend } from './readyToSend';
import { recordSent } from './storeAndShow';

/** The server's answer while the stopped reply is still ending. */
const STILL_STREAMING = 'A response is still streaming';
const MAX_ATTEMPTS = 25;
const PAUSE_MS = 500;

type Answer = Awaited<ReturnType<typeof api.regenerate>>;

/** While a question is being edited, its live reply may be replaced by the saved one, which has another id. */
export function editedReplyId(chat: OpenChat, { questionId, replyId }: EditTarget): string {
  const rows = chat.chatRows.get();
  if (rowById(rows, replyId)) return replyId;
  const place = rows.findIndex(({ id }) => id === questionId);
  const saved = place < 0 ? undefined : rows.slice(place + 1).find(({ role }) => role !== 'user');
  return saved?.id ?? replyId;
}

/**
 * Removes the question and its reply on the server, where a reply that was just stopped may take a moment to
 * end.
 */
async function rollBack(chat: OpenChat, { question, reply }: Turn): Promise<Answer> {
  const conversationId = chat.conversationId.get();
  for (let attempts = 1; ; attempts += 1) {
    const answer = await api.regenerate(conversationId, {
      retryFailed: reply.errored === true,
      assistantMessageId: chat.savedMessageIds.get(reply.id) ?? reply.id,
      clientMessageId: question.id,
      ownerId: chat.user.id,
    });
    if (answer.message !== STILL_STREAMING || attempts === MAX_ATTEMPTS || !isChatUserSignedIn(chat))
      return answer;
    await pause(PAUSE_MS);
  }
}

async function removeCachedTurn(conversationId: string, questionId: string) {
  const dropFromCache = () => {
    const saved = cachedMessages(queryClient, conversationId);
    const start = saved?.findIndex(({ id }) => String(id) === questionId) ?? -1;
    if (saved && start >= 0) setCachedMessages(queryClient, conversationId, saved.slice(0, start));
  };
  dropFromCache();
  await queryClient.cancelQueries({ queryKey: messagesKey(conversationId), exact: true });
  // A request that was still running may have brought the turn back.
  dropFromCache();
}

function showNewTurn(chat: OpenChat, { question, reply }: Turn, user: ChatRow, next: ChatRow) {
  showOldReply(chat, next.id, oldReplyOf(reply));
  changeRows(chat, (rows) => {
    const place = rows.findIndex(({ id }) => id === question.id);
    const before = place < 0 ? rows.filter(({ id }) => id !== reply.id) : rows.slice(0, place);
    const later = place < 0 ? [] : rows.slice(place + 1).filter(({ role }) => role === 'user');
    return [...before, user, next, ...later];
  });
  beginRun(chat, next.id);
  if (user.metadata?.continue_reply) scrollToBottom(chat);
  else pinRow(chat, user.id);
}

/**
 * Keeps the question in the outbox until its new reply is running, because the server deletes the old
 * question. The returned function replaces the copy, or removes it for null, and returns whether that worked.
 */
function createOutboxCopy(chat: OpenChat, outbox: Outbox) {
  let storedId: string | undefined;
  return async (next: OutboxRow | null) => {
    const replacedIds = [storedId, next?.id];
    storedId = next?.id;
    const others = (rows: readonly OutboxRow[]) => rows.filter(({ id }) => !replacedIds.includes(id));
    try {
      await outbox.update((rows) => (next ? [next, ...others(rows)] : others(rows)));
      return true;
    } catch {
      reportQueueSaveFailed(chat);
      return false;
    }
  };
}

/**
 * Whether the server has removed the question and its reply. If its response was lost, the saved messages
 * show that. Null if they can't be read either.
 */
async function wasRolledBack(chat: OpenChat, { question }: Turn, answer: Answer): Promise<boolean | null> {
  if (answer.success) return true;
  const isShown = stillShown(chat);
  const history = await readNewestPage(chat).catch(() => null);
  if (!history) return null;
  const isRemovedByUs = !answer.target_changed && !history.some(({ id }) => String(id) === question.id);
  if (!isRemovedByUs && isShown()) showSavedRows(chat, history);
  return isRemovedByUs;
}

/** Returns an edited question that couldn't be sent to its editor, or else to the composer. */
function handBack(chat: OpenChat, conversationId: string, target: Turn | null, text: string, error?: string) {
  const isShown = chat.mounted && chat.conversationId.get() === conversationId;
  const isFree = isShown && !chat.editTarget.get();
  if (target && isFree && rowById(chat.chatRows.get(), target.question.id)) {
    chat.editTarget.set({
      questionId: target.question.id,
      replyId: target.reply.id,
      originalText: text,
      error,
    });
    return;
  }
  const message = target ? messageOfRow(chat, target.question) : messageOf(chat, { text });
  void returnToComposer(chat, conversationId, { ...message, text });
}

const isBusy = (chat: OpenChat) =>
  chat.regenerating.get() || chat.startingSend.get() || isLive(chat) || chat.runningBuilds.get().size > 0;

/** The returned function keeps the edited text, or shows the error if nothing was edited. */
function failureHandler(chat: OpenChat, target: Turn | null, editedText: string) {
  const isShown = stillShown(chat);
  const conversationId = chat.conversationId.get();
  return (error?: string): false => {
    if (editedText) handBack(chat, conversationId, target, editedText, error);
    else if (error && isShown()) chat.surroundings.toast.errorAsWritten(error);
    return false;
  };
}

/** Requests a new reply to the same question, or to the question as it was edited. */
export async function regenerate(chat: OpenChat, replyId: string, newText = ''): Promise<boolean> {
  const target = turnOfReply(chat.chatRows.get(), replyId);
  const isShown = stillShown(chat);
  const editedText = newText.trim();
  const fail = failureHandler(chat, target, editedText);
  if (isDefinitelyOffline()) return fail(t('app.offline'));
  if (!target || isBusy(chat) || !readyToSend(chat)) return editedText ? fail(t('errors.generic')) : false;
  chat.regenerating.set(true);
  try {
    if (!(await requestAiDataConsent()) || !isShown()) return fail();
    return await replaceTurn(chat, target, editedText, fail);
  } finally {
    if (isShown()) chat.regenerating.set(false);
  }
}

async function replaceTurn(
  chat: OpenChat,
  target: Turn,
  editedText: string,
  fail: (error: string) => false,
): Promise<boolean> {
  const { question } = target;
  const conversationId = chat.conversationId.get();
  const isShown = stillShown(chat);
  const outbox = chatOutbox(chat);
  const continueReply = question.metadata?.continue_reply === true;
  const withEdit = (message: OutboxRow) => ({
    ...message,
    text: editedText || message.text,
    oldReply: oldReplyOf(target.reply),
  });
  const copy = messageOfRow(chat, question);
  // An unedited question keeps its id, because its row stays in the chat.
  const unsentCopy = withEdit(editedText ? copy : { ...copy, id: question.id });
  const storeCopy = createOutboxCopy(chat, outbox);

  if (!continueReply && !(await storeCopy(unsentCopy))) return fail(t('errors.generic'));
  const answer = await rollBack(chat, target);
  const isRolledBack = await wasRolledBack(chat, target, answer);
  if (!isRolledBack) {
    const isUnknown = isRolledBack === null;
    // If another device has changed the question, or the reply is complete after all, the saved messages are
    // on screen and no error is needed.
    const needsError = Boolean(editedText) || !(answer.target_changed || answer.already_completed);
    if (needsError) fail(t(isUnknown ? 'chat.replyFailedNetwork' : 'errors.generic'));
    // An edited text may leave the outbox only when it is stored as a draft.
    await draftsWritten();
    // The server may have removed the question, which is checked once the connection is back.
    await storeCopy(
      isUnknown && !editedText && !continueReply ? { ...unsentCopy, status: 'unconfirmed' } : null,
    );
    return false;
  }
  const content = answer.user_text ?? undefined;
  const blocks = answer.attachments
    ? (liveAttachmentBlocks(conversationId, answer.attachments) ?? [])
    : undefined;
  const message = withEdit(messageOfRow(chat, question, { content, blocks }));
  const isStored = !continueReply && (await storeCopy(message));

  const reply = pendingReplyRow(message.id, nextId('a'));
  registerLocalUserMessage(conversationId, message.id);
  recordSent(conversationId, message, continueReply, message.blocks);
  if (isShown()) {
    void selectionAsync();
    showNewTurn(chat, target, userRowOf(message, continueReply), reply);
  }
  await removeCachedTurn(conversationId, question.id);
  return startReply(chat, {
    ...runRequestOf(message, conversationId),
    replyRowId: reply.id,
    isNewConversation: false,
    continueReply,
    outbox: isStored
      ? outboxCallbacks(chat, { message, conversationId, outbox, replyRowId: reply.id })
      : undefined,
  });
}
