import type { OpenChat } from '@/chat/openChat';
import { perChat } from '@/chat/state/perChat';
import type { UnsentAnswers } from '@/composer/drafts/composerDrafts';
import { type Draft, emptyDraft, isEmpty, type MessageParts, messagePartsOf } from '@/composer/drafts/draft';
import { rememberSentText } from '@/composer/drafts/sentText';

export function changeDraft({ draft }: Pick<OpenChat, 'draft'>, changes: Partial<Draft>) {
  draft.set({ ...draft.get(), ...changes });
}

export const hasDraft = ({ draft }: OpenChat): boolean => !isEmpty(draft.get());

/** What the app has put into the composer: a text, for instance from a link, and the ids of skills and connectors. */
const suggestions = perChat(() => ({ text: '', chipIds: new Set<string>() }));

export function suggestText(chat: OpenChat, text: string) {
  // Set first: changeDraft stores the draft at once, unless its text is marked as suggested.
  suggestions(chat).text = text;
  changeDraft(chat, { text });
}

/** Call this before the skill or connector is added. */
export const noteSuggestedChip = (chat: OpenChat, id: string) => void suggestions(chat).chipIds.add(id);

/** The draft without an untouched suggestion, which must not be merged into the user's other drafts. */
export function draftWithoutSuggestion(chat: OpenChat): Draft {
  const { text, chipIds } = suggestions(chat);
  const draft = chat.draft.get();
  const written = text === draft.text ? { ...draft, text: '' } : draft;
  const { skill, mentionChips } = written;
  const isUntouched = isEmpty({
    ...written,
    skill: skill && chipIds.has(skill.id) ? null : skill,
    mentionChips: mentionChips.filter(({ id }) => !chipIds.has(id)),
  });
  return isUntouched ? emptyDraft() : written;
}

export const isOnlySuggested = (chat: OpenChat): boolean =>
  hasDraft(chat) && isEmpty(draftWithoutSuggestion(chat));

export function clearDraft(chat: Pick<OpenChat, 'draft'>) {
  rememberSentText(chat.draft);
  chat.draft.set(emptyDraft());
}

/** Clears the text that was sent. `rest` is what was too long to be sent with it. */
export function clearText(chat: Pick<OpenChat, 'draft'>, rest = '') {
  rememberSentText(chat.draft);
  changeDraft(chat, { text: rest });
}

/** `edits` is the id of the waiting message that the draft replaces. */
export const fillDraft = (chat: OpenChat, message: MessageParts, edits: string | null = null) =>
  changeDraft(chat, { ...messagePartsOf(message), edits });

export const setHalfAnswers = ({ halfAnswers }: OpenChat, answers: UnsentAnswers | null) =>
  halfAnswers.set(answers);
