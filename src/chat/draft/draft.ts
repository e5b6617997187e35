import type { OpenChat } from '@/chat/openChat';
import {
  draftsWritten,
  type HalfAnswers,
  keepComposerDraft,
  readComposerDraft,
} from '@/composer/drafts/composerDrafts';
import {
  type Draft,
  emptyDraft,
  isEmpty,
  joinParts,
  type MessageParts,
  partsOf,
} from '@/composer/drafts/draft';

export function changeDraft({ draft }: Pick<OpenChat, 'draft'>, changes: Partial<Draft>) {
  draft.set({ ...draft.get(), ...changes });
}

/** Something stands in the composer that a message coming back would overwrite. */
export const hasDraft = ({ draft }: OpenChat): boolean => !isEmpty(draft.get());

const suggested = new WeakMap<OpenChat, string>();

/** Begins the message with words that aren't the user's. */
export function suggestText(chat: OpenChat, text: string) {
  // First, as each change of a draft is kept at once.
  suggested.set(chat, text);
  changeDraft(chat, { text });
}

/** What may join another draft: there, words that nobody here has touched would go out unseen. */
export function ownParts(chat: OpenChat): Draft {
  const draft = chat.draft.get();
  return suggested.get(chat) === draft.text ? { ...draft, text: '' } : draft;
}

/** Nobody has written a letter of what stands in the composer, nor added anything to it. */
export const isOnlySuggested = (chat: OpenChat): boolean => hasDraft(chat) && isEmpty(ownParts(chat));

/** The text that was sent last, by the store of the draft: some keyboards put it in once more. */
export const sentEchoes = new WeakMap<OpenChat['draft'], { text: string; at: number }>();

const noteSentText = ({ draft }: Pick<OpenChat, 'draft'>) =>
  sentEchoes.set(draft, { text: draft.get().text, at: Date.now() });

/** The message is on its way. Half-given answers are none of it. */
export function clearDraft(chat: Pick<OpenChat, 'draft'>) {
  noteSentText(chat);
  chat.draft.set(emptyDraft());
}

/** Only what is typed is on its way, up to a rest. */
export function clearText(chat: Pick<OpenChat, 'draft'>, rest = '') {
  noteSentText(chat);
  changeDraft(chat, { text: rest });
}

/** Puts a whole message into the composer, in the place of what stands there. */
export const fillDraft = (chat: OpenChat, message: MessageParts, edits: string | null = null) =>
  changeDraft(chat, { ...partsOf(message), edits });

/** The same for a chat that is no longer on screen: its next visit finds the message in the composer. */
export function addToKeptDraft(userId: string, conversationId: string, message: MessageParts, gap?: string) {
  const draft = readComposerDraft(userId, conversationId) ?? emptyDraft();
  keepComposerDraft(userId, conversationId, { ...draft, ...joinParts(draft, message, gap) });
}

/** Hands a message back to the user, wherever they are by now. `gap` parts it from what they wrote meanwhile. */
export function giveBack(chat: OpenChat, conversationId: string, message: MessageParts, gap?: string) {
  const isShown = chat.mounted && chat.conversationId.get() === conversationId;
  if (isShown) changeDraft(chat, joinParts(chat.draft.get(), message, gap));
  else addToKeptDraft(chat.user.id, conversationId, message, gap);
  // Nobody else has it any more.
  void draftsWritten();
}

/** What is half given to the questions of a reply waits like a draft, whatever is sent meanwhile. */
export const keepAnswers = ({ halfAnswers }: OpenChat, answers: HalfAnswers | null) =>
  halfAnswers.set(answers);
