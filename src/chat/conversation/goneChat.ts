import { takeOutboxFiles } from '@/cache/outbox/outboxFiles';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import { fillDraft, keepAnswers } from '@/chat/composer-bar/draft';
import { goesOnInNewChat } from '@/chat/composer-bar/keepDraft';
import type { OpenChat } from '@/chat/openChat';
import { chatsShowing } from '@/chat/opening/shownChats';
import { unsavedEdit } from '@/chat/reply/unsavedEdit';
import { isEmptyReplyPlaceholder } from '@/chat/rows/replyRows';
import { messageOfRow } from '@/chat/sending/messageOfRow';
import { chatOutbox, isIncognito } from '@/chat/sending/queue/chatOutbox';
import {
  draftsWritten,
  type HalfAnswers,
  NEW_CHAT_DRAFT,
  readComposerDraft,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft, joinParts, type MessageParts } from '@/composer/drafts/draft';

/** What the user has asked and nobody has begun to answer. Its files went with the chat. */
function openQuestion(chat: OpenChat, waiting: readonly OutboxRow[]): MessageParts[] {
  const question = chat.chatRows.get().findLast((row) => !isEmptyReplyPlaceholder(row));
  const isOwn = question?.role === 'user' && (!question.author || question.author.user_id === chat.user.id);
  if (!isOwn || waiting.some(({ id }) => id === question.id)) return [];
  return [messageOfRow(chat, question, { blocks: [] })];
}

/** What was typed as an answer; the questions went with the chat. */
export const typedAnswers = (answers: HalfAnswers | null | undefined): MessageParts => {
  const typed = answers?.state.drafts.map(({ other }) => other.trim()) ?? [];
  return { ...emptyDraft(), text: typed.filter(Boolean).join('\n') };
};

/** Messages for the composer. What is being edited stands there already. */
export const handOutWaiting = (rows: readonly OutboxRow[], edited: string | null | undefined) =>
  Promise.all(
    rows
      .filter(({ id }) => id !== edited)
      .map(async (row) => ({ ...row, files: await takeOutboxFiles(row.id, row.files) })),
  );

async function moveWords(chat: OpenChat) {
  if (!goesOnInNewChat(chat)) chat.draftAside = readComposerDraft(chat.user.id, NEW_CHAT_DRAFT);
  chat.isGone = true;
  // Nothing of an incognito chat reaches another one.
  if (isIncognito(chat)) return;
  // A message that was sent a moment ago is still being stored.
  await draftsWritten();
  const outbox = chatOutbox(chat);
  const messages = await handOutWaiting(outbox.state.get().items, chat.draft.get().edits);
  const edited = { ...emptyDraft(), text: unsavedEdit(chat) };
  const written = [
    ...openQuestion(chat, messages),
    ...messages,
    chat.draft.get(),
    edited,
    typedAnswers(chat.halfAnswers.get()),
  ];
  chat.editTarget.set(null);
  keepAnswers(chat, null);
  fillDraft(
    chat,
    written.reduce((all, next) => joinParts(all, next)),
  );
  if (await draftsWritten()) await outbox.update(() => []);
}

/** A chat is no more: what its user wrote there, and nobody has read, stands in the next new chat. */
export async function takeWordsAlong(conversationId: string) {
  await Promise.allSettled(chatsShowing(conversationId).map(moveWords));
}
