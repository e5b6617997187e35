import type { OpenChat } from '@/chat/openChat';
import type { UnsentAnswers } from '@/composer/drafts/composerDrafts';
import { type Draft, emptyDraft, isEmpty, type MessageParts, messagePartsOf } from '@/composer/drafts/draft';

export function changeDraft({ draft }: Pick<OpenChat, 'draft'>, changes: Partial<Draft>) {
  draft.set({ ...draft.get(), ...changes });
}

export const hasDraft = ({ draft }: OpenChat): boolean => !isEmpty(draft.get());

/** Texts that the app has put into the composer, for instance from a link. */
const suggestions = new WeakMap<OpenChat, string>();

export function suggestText(chat: OpenChat, text: string) {
  // Set first: changeDraft stores the draft at once, unless its text is marked as suggested.
  suggestions.set(chat, text);
  changeDraft(chat, { text });
}

/** The draft without an untouched suggestion, which must not be merged into the user's other drafts. */
export function draftWithoutSuggestion(chat: OpenChat): Draft {
  const draft = chat.draft.get();
  return suggestions.get(chat) === draft.text ? { ...draft, text: '' } : draft;
}

export const isOnlySuggested = (chat: OpenChat): boolean =>
  hasDraft(chat) && isEmpty(draftWithoutSuggestion(chat));

/** Some keyboards insert the sent text again, which `applyTyped` removes. */
export const lastSentTexts = new WeakMap<OpenChat['draft'], { text: string; at: number }>();

const rememberSentText = ({ draft }: Pick<OpenChat, 'draft'>) =>
  lastSentTexts.set(draft, { text: draft.get().text, at: Date.now() });

export function clearDraft(chat: Pick<OpenChat, 'draft'>) {
  rememberSentText(chat);
  chat.draft.set(emptyDraft());
}

/** Clears the text that was sent. `rest` is what was too long to be sent with it. */
export function clearText(chat: Pick<OpenChat, 'draft'>, rest = '') {
  rememberSentText(chat);
  changeDraft(chat, { text: rest });
}

/** `edits` is the id of the waiting message that the draft replaces. */
export const fillDraft = (chat: OpenChat, message: MessageParts, edits: string | null = null) =>
  changeDraft(chat, { ...messagePartsOf(message), edits });

export const setHalfAnswers = ({ halfAnswers }: OpenChat, answers: UnsentAnswers | null) =>
  halfAnswers.set(answers);
