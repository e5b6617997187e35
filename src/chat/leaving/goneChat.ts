import { takeOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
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
import { chatsShowing, shownChats } from '@/chat/state/shownChats';
import { passTakeOn, takeAway } from '@/chat/voice/keptTake';
import { draftsWritten, type HalfAnswers, NEW_CHAT_DRAFT } from '@/composer/drafts/composerDrafts';
import { emptyDraft, isEmpty, joinParts, type MessageParts } from '@/composer/drafts/draft';
import { createQueue } from '@/lib/queue';

/** Questions that were moved to the new chat although their old transcript still shows them. */
const taken = new Set<string>();

/**
 * The last question, if no reply to it has begun. Its files are left out, because they were deleted with the
 * chat.
 */
function openQuestion(chat: OpenChat, waiting: readonly OutboxRow[]): MessageParts[] {
  const question = chat.chatRows.get().findLast((row) => !isEmptyReplyPlaceholder(row));
  if (question?.role !== 'user' || !isOwnMessage(chat, question)) return [];
  if (taken.has(question.id) || waiting.some(({ id }) => id === question.id)) return [];
  taken.add(question.id);
  return [messageOfRow(chat, question, { blocks: [] })];
}

export const typedAnswers = (answers: HalfAnswers | null | undefined): MessageParts => {
  const typed = answers?.state.drafts.map(({ other }) => other.trim()) ?? [];
  return { ...emptyDraft(), text: typed.filter(Boolean).join('\n') };
};

/** Other screens write requests about an app as text: turns such a text into plain words with the app attached. */
function asWritten(message: MessageParts): MessageParts {
  const { text, pendingApp } = wordsAndApp(message.text);
  return { ...message, text, pendingApp: message.pendingApp ?? pendingApp, mentionBots: [] };
}

/** Leaves out the message that is being edited, because the composer has it. */
export const handOutWaiting = (rows: readonly OutboxRow[], edited: string | null | undefined) =>
  Promise.all(
    rows
      .filter(({ id }) => id !== edited)
      .map(async (row) => ({ ...row, files: await takeOutboxFiles(row.id, row.files) })),
  );

/**
 * Passes on all text that the server hasn't received. Messages leave the outbox only when the new draft is on
 * disk.
 */
async function handOnWords(chat: OpenChat, hand: (words: MessageParts) => void) {
  // The newest messages may still be on their way to the disk.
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
  if (isIncognito(chat)) return;
  const take = chat.keptTake.get();
  if (take) chat.keptTake.set({ ...take, release: 'text' });
  await handOnWords(chat, (words) => fillDraft(chat, words));
}

const inTurn = createQueue();

export async function moveUnsentToNewChat(conversationId: string) {
  await Promise.allSettled(chatsShowing(conversationId).map((chat) => inTurn(() => moveWords(chat))));
}

export function giveToNewChat(userId: string, words: MessageParts) {
  const open = shownChats().findLast((chat) => chat.user.id === userId && writesNewDraft(chat));
  if (open) changeDraft(open, joinParts(open.draft.get(), words));
  else addToKeptDraft(userId, NEW_CHAT_DRAFT, words);
}

/** For a deleted chat that lies under another screen: its text moves to the next new chat at once. */
export const moveUnsentOfCoveredChat = (chat: OpenChat) =>
  inTurn(async () => {
    if (chat.isGone || isIncognito(chat)) return;
    passTakeOn(chat.user.id, takeAway(chat));
    await handOnWords(chat, (words) => {
      fillDraft(chat, emptyDraft());
      if (!isEmpty(words)) giveToNewChat(chat.user.id, words);
    });
  });
