import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import { session } from '@/api/session/session';
import { openOutbox, waitingConversations } from '@/cache/outbox/outboxStore';
import { deleteUnusedChat } from '@/chat/conversation/newConversation';
import { chatsShowing } from '@/chat/conversation/shownChats';
import { passTakeOn } from '@/chat/voice/keptTake';
import {
  draftedConversations,
  draftsWritten,
  forgetComposerDraft,
  isKeptLast,
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft, isEmpty, joinParts, type MessageParts } from '@/composer/drafts/draft';
import { onChatGone } from '@/conversations/threads/goneChats';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsRead } from '@/conversations/threads/threadsQuery';
import { passOver } from '@/lib/faults';
import { createQueue } from '@/lib/queue';
import { together } from '@/lib/together';
import { giveToNewChat, handOutWaiting, takeCoveredWordsAlong, typedAnswers } from './goneChat';

/** Sends what waits in a chat without a screen, as far as that goes by itself. */
type Send = (conversationId: string) => Promise<void>;

/** Rooms, apps and new chats keep their drafts under other names. */
const CONVERSATION_ID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** Chats that the list leaves out, although the server has them. */
const unlisted = new Set<string>();
/** Their words stand in the new chat, but only in memory: the next start finds them where they were. */
const unwritten = new Set<string>();
const inTurn = createQueue();

/** Chats that are not on screen, and in which the user left something unsent. */
async function chatsWithWords(userId: string): Promise<readonly string[]> {
  await restoreComposerDrafts();
  const ids = new Set([...draftedConversations(userId), ...(await waitingConversations(userId))]);
  return [...ids].filter((id) => CONVERSATION_ID.test(id) && !unwritten.has(id) && !chatsShowing(id).length);
}

/** To an empty chat of a project, an app or a file leads the page of that. */
const isOnlyInList = ({ kind, access, project_id, app_id, context_kind }: Conversation) =>
  kind === 'chat' && !access && !project_id && !app_id && !context_kind;

async function isSending(userId: string, id: string): Promise<boolean> {
  const rows = await openOutbox(userId, id).update((all) => all);
  return rows.some(({ status }) => status === 'sending');
}

/**
 * A new chat whose first message never went out stands in no list, and once it is left nothing leads there. What was
 * sent there goes out all the same; other words go on in the next new chat. False: it is too early to say.
 */
async function leaveUnused(userId: string, id: string, send: Send): Promise<boolean> {
  const { messages } = await api.getMessagesPage(id, 1, 1);
  if (messages.length) return true;
  if (chatsShowing(id).length || (await isSending(userId, id))) return false;
  const [head] = openOutbox(userId, id).state.get().items;
  if (head?.status === 'queued' && !head.restoreBlocked) {
    const leave = () => inTurn(() => leaveUnused(userId, id, send));
    void send(id).then(leave).catch(passOver);
    return true;
  }
  await moveWordsOf(id.toLowerCase());
  if (!chatsShowing(id).length) await deleteUnusedChat(id);
  return true;
}

/** The list comes in pages: of a chat that it lacks only the server can say whether it is gone. */
async function askForMissing({ threads }: ThreadsPage, send: Send) {
  const userId = session.getUserId();
  if (!userId) return;
  const listed = new Set(threads.map(({ id }) => String(id).toLowerCase()));
  for (const id of listed) unlisted.delete(id);
  for (const id of await chatsWithWords(userId)) {
    const name = id.toLowerCase();
    if (listed.has(name) || unlisted.has(name)) continue;
    // Who follows the chat hears of a refusal.
    const record = await api.getConversation(id);
    if (!record) continue;
    if (!isOnlyInList(record) || (await leaveUnused(userId, id, send))) unlisted.add(name);
  }
}

/** Their screens are not in front: nobody leaves them for another chat just now. */
const coveredChats = (conversationId: string) =>
  chatsShowing(conversationId).filter(({ screenFocused }) => !screenFocused.get());

async function moveWordsOf(conversationId: string) {
  for (const chat of coveredChats(conversationId)) await takeCoveredWordsAlong(chat);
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
  // A message that is on its way comes back by itself.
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
  if (draft && isKeptLast(userId, id, draft)) forgetComposerDraft(userId, id);
  await outbox.update((all) => all.filter((row) => !waiting.some((moved) => moved.id === row.id)));
}

/** A chat that is gone is in no list: what was left unsent there stands in the next new chat. */
export function followStrandedWords(send: Send): () => void {
  return together(
    threadsRead.subscribe((page) => void inTurn(() => askForMissing(page, send)).catch(passOver)),
    onChatGone((id) => void inTurn(() => moveWordsOf(id)).catch(passOver)),
  );
}
