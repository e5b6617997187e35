import { takeOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { chatsShowing, shownChats } from '@/chat/conversation/shownChats';
import { addToKeptDraft, changeDraft, fillDraft, keepAnswers, ownParts } from '@/chat/draft/draft';
import { setNewDraftAside, writesNewDraft } from '@/chat/draft/keepDraft';
import { takeEdit } from '@/chat/draft/unsavedEdit';
import { takeUnsentRequests } from '@/chat/from-other-screens/sharedFiles';
import type { OpenChat } from '@/chat/openChat';
import { chatOutbox, isIncognito } from '@/chat/outbox/chatOutbox';
import { wordsAndApp } from '@/chat/requests/appReference';
import { messageOfRow } from '@/chat/sending/messageOfRow';
import { isOwnMessage } from '@/chat/state/isOwnMessage';
import { isEmptyReplyPlaceholder } from '@/chat/state/replyRows';
import { passTakeOn, takeAway } from '@/chat/voice/keptTake';
import { draftsWritten, type HalfAnswers, NEW_CHAT_DRAFT } from '@/composer/drafts/composerDrafts';
import { emptyDraft, isEmpty, joinParts, type MessageParts } from '@/composer/drafts/draft';
import { createQueue } from '@/lib/queue';

/** Messages that were taken along although they still stand in their transcript. */
const taken = new Set<string>();

/** What the user has asked and nobody has begun to answer. Its files went with the chat. */
function openQuestion(chat: OpenChat, waiting: readonly OutboxRow[]): MessageParts[] {
  const question = chat.chatRows.get().findLast((row) => !isEmptyReplyPlaceholder(row));
  if (question?.role !== 'user' || !isOwnMessage(chat, question)) return [];
  if (taken.has(question.id) || waiting.some(({ id }) => id === question.id)) return [];
  taken.add(question.id);
  return [messageOfRow(chat, question, { blocks: [] })];
}

/** What was typed as an answer; the questions went with the chat. */
export const typedAnswers = (answers: HalfAnswers | null | undefined): MessageParts => {
  const typed = answers?.state.drafts.map(({ other }) => other.trim()) ?? [];
  return { ...emptyDraft(), text: typed.filter(Boolean).join('\n') };
};

/** What another screen has asked, as of an app that the chat once made, is written as a message. */
function asWritten(message: MessageParts): MessageParts {
  const { text, pendingApp } = wordsAndApp(message.text);
  // The assistants that it was for went with the chat.
  return { ...message, text, pendingApp: message.pendingApp ?? pendingApp, mentionBots: [] };
}

/** Messages for the composer. What is being edited stands there already. */
export const handOutWaiting = (rows: readonly OutboxRow[], edited: string | null | undefined) =>
  Promise.all(
    rows
      .filter(({ id }) => id !== edited)
      .map(async (row) => ({ ...row, files: await takeOutboxFiles(row.id, row.files) })),
  );

/**
 * Takes all that was written in the chat and nobody has read, and hands it on. What waited is let go once it is on the
 * device in its new place.
 */
async function handOnWords(chat: OpenChat, hand: (words: MessageParts) => void) {
  // A message that was sent a moment ago is still being stored.
  await draftsWritten();
  const outbox = chatOutbox(chat);
  const waiting = await outbox.update((rows) => rows).catch(() => outbox.state.get().items);
  const messages = await handOutWaiting(waiting, chat.draft.get().edits);
  const requests = await takeUnsentRequests(chat);
  const written = [
    ...openQuestion(chat, outbox.state.get().items),
    ...messages,
    ownParts(chat),
    { ...emptyDraft(), text: takeEdit(chat) },
    typedAnswers(chat.halfAnswers.get()),
    ...requests.map((request) => ({ ...emptyDraft(), ...request })),
  ];
  keepAnswers(chat, null);
  hand(written.map(asWritten).reduce((all, next) => joinParts(all, next)));
  if (await draftsWritten()) await outbox.update(() => []);
}

async function moveWords(chat: OpenChat) {
  setNewDraftAside(chat);
  chat.isGone = true;
  // Nothing of an incognito chat reaches another one.
  if (isIncognito(chat)) return;
  const take = chat.keptTake.get();
  if (take) chat.keptTake.set({ ...take, release: 'text' });
  await handOnWords(chat, (words) => fillDraft(chat, words));
}

const inTurn = createQueue();

/** A chat is no more: what its user wrote there, and nobody has read, stands in the next new chat. */
export async function takeWordsAlong(conversationId: string) {
  await Promise.allSettled(chatsShowing(conversationId).map((chat) => inTurn(() => moveWords(chat))));
}

export function giveToNewChat(userId: string, words: MessageParts) {
  const open = shownChats().findLast((chat) => chat.user.id === userId && writesNewDraft(chat));
  if (open) changeDraft(open, joinParts(open.draft.get(), words));
  else addToKeptDraft(userId, NEW_CHAT_DRAFT, words);
}

/** The same for a chat that lies under another screen: it is left only when somebody comes back to it. */
export const takeCoveredWordsAlong = (chat: OpenChat) =>
  inTurn(async () => {
    if (chat.isGone || isIncognito(chat)) return;
    passTakeOn(chat.user.id, takeAway(chat));
    await handOnWords(chat, (words) => {
      fillDraft(chat, emptyDraft());
      if (!isEmpty(words)) giveToNewChat(chat.user.id, words);
    });
  });
