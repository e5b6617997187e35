import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import { session } from '@/api/session/session';
import { openOutbox, waitingConversations } from '@/cache/outbox/outboxStore';
import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { chatsShowing } from '@/chat/state/shownChats';
import { passTakeOn } from '@/chat/voice/keptTake';
import {
  draftedConversations,
  draftsWritten,
  forgetComposerDraft,
  isLatestDraft,
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft, isEmpty, joinParts, type MessageParts } from '@/composer/drafts/draft';
import { onChatGone } from '@/conversations/threads/goneChats';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsRead } from '@/conversations/threads/threadsQuery';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { ignoreFailure } from '@/lib/faults';
import { createQueue } from '@/lib/queue';
import { giveToNewChat, handOutWaiting, moveUnsentOfCoveredChat, typedAnswers } from './goneChat';

type Send = (conversationId: string) => Promise<void>;

/** Drafts of rooms, apps and new chats are stored under other kinds of names. */
const CONVERSATION_ID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

const unlisted = new Set<string>();
/**
 * Chats whose text is in the new draft, but not on disk yet. Their stored drafts stay until the next start of
 * the app.
 */
const unwritten = new Set<string>();
const inTurn = createQueue();

async function chatsWithWords(userId: string): Promise<readonly string[]> {
  await restoreComposerDrafts();
  const ids = new Set([...draftedConversations(userId), ...(await waitingConversations(userId))]);
  return [...ids].filter((id) => CONVERSATION_ID.test(id) && !unwritten.has(id) && !chatsShowing(id).length);
}

/** Empty chats of projects, apps and files can also be opened from their project, app or file. */
const isOnlyInList = ({ kind, access, project_id, app_id, context_kind }: Conversation) =>
  kind === 'chat' && !access && !project_id && !app_id && !context_kind;

async function isSending(userId: string, id: string): Promise<boolean> {
  const rows = await openOutbox(userId, id).update((all) => all);
  return rows.some(({ status }) => status === 'sending');
}

/**
 * A chat without messages is in no list. Its waiting messages are sent, and its draft moves to the next new
 * chat. Returns false while the chat is open or a message is being sent.
 */
async function leaveUnused(userId: string, id: string, send: Send): Promise<boolean> {
  const { messages } = await api.getMessagesPage(id, 1, 1);
  if (messages.length) return true;
  if (chatsShowing(id).length || (await isSending(userId, id))) return false;
  const [head] = openOutbox(userId, id).state.get().items;
  if (head?.status === 'queued' && !head.restoreBlocked) {
    const leave = () => inTurn(() => leaveUnused(userId, id, send));
    void send(id).then(leave).catch(ignoreFailure);
    return true;
  }
  await moveWordsOf(id.toLowerCase());
  if (!chatsShowing(id).length) await deleteUnusedChat(id);
  return true;
}

/** The thread list is paged: only the server knows whether a chat outside it still exists. */
async function askForMissing({ threads }: ThreadsPage, send: Send) {
  const userId = session.getUserId();
  if (!userId) return;
  const listed = new Set(threads.map(({ id }) => String(id).toLowerCase()));
  for (const id of listed) unlisted.delete(id);
  for (const id of await chatsWithWords(userId)) {
    const name = id.toLowerCase();
    if (listed.has(name) || unlisted.has(name)) continue;
    // If the server refuses, `GoneChatObserver` opens a new chat.
    const record = await api.getConversation(id);
    if (!record) continue;
    if (!isOnlyInList(record) || (await leaveUnused(userId, id, send))) unlisted.add(name);
  }
}

const coveredChats = (conversationId: string) =>
  chatsShowing(conversationId).filter(({ screenFocused }) => !screenFocused.get());

async function moveWordsOf(conversationId: string) {
  for (const chat of coveredChats(conversationId)) await moveUnsentOfCoveredChat(chat);
  const userId = session.getUserId();
  if (!userId) return;
  const isGone = (id: string) => id.toLowerCase() === conversationId;
  const id = (await chatsWithWords(userId)).find(isGone);
  if (id) await moveStoredWords(userId, id);
}

async function moveStoredWords(userId: string, id: string) {
  const outbox = openOutbox(userId, id);
  const rows = await outbox.update((all) => all);
  const draft = readComposerDraft(userId, id);
  // A message that is being sent returns to the outbox if sending fails.
  const waiting = rows.filter(({ status }) => status !== 'sending');
  const messages = await handOutWaiting(waiting, draft?.edits);
  if (session.getUserId() !== userId || chatsShowing(id).length) return;

  if (draft) keepComposerDraft(userId, id, draft);
  const written = [...messages, ...(draft ? [draft] : []), typedAnswers(draft?.answers)];
  const words = written.reduce<MessageParts>((all, next) => joinParts(all, next), emptyDraft());
  passTakeOn(userId, draft?.take);
  if (!isEmpty(words)) giveToNewChat(userId, words);
  if (!(await draftsWritten())) {
    unwritten.add(id);
    return;
  }
  if (draft && isLatestDraft(userId, id, draft)) forgetComposerDraft(userId, id);
  await outbox.update((all) => all.filter((row) => !waiting.some((moved) => moved.id === row.id)));
}

export function rescueUnsentMessages(send: Send): () => void {
  return combineUnsubscribes(
    threadsRead.subscribe((page) => void inTurn(() => askForMissing(page, send)).catch(ignoreFailure)),
    onChatGone((id) => void inTurn(() => moveWordsOf(id)).catch(ignoreFailure)),
  );
}
