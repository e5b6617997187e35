/*
 * Holds the unsent answers of a question form as plain immutable data and turns them into the
 * lists of strings that get sent. A form state has one draft per question, matched by index, and
 * the step the user is on. Picking, typing and skipping each produce a new draft, which
 * `withDraft` puts into a new state. The same rules for what counts as chosen serve both the
 * display and the final answers, so the two agree.
 */
import type { AskItem } from './askRecords';

/** The answer to one question that the user hasn't sent yet. */
export type AskDraft = {
  /**
   * Holds at most one option for a single-choice question, since each pick replaces the list.
   */
  readonly picked: readonly string[];
  /** The answer in the user's own words. */
  readonly other: string;
  /** For single-choice questions: `other` is the answer, not the picked option. */
  readonly otherOn: boolean;
  /**
   * Wins over the other fields in `answersOf`; picking or typing clears it.
   */
  readonly skipped: boolean;
};

export type AskFormState = { readonly step: number; readonly drafts: readonly AskDraft[] };

const EMPTY: AskDraft = { picked: [], other: '', otherOn: false, skipped: false };
const SKIPPED: AskDraft = { ...EMPTY, skipped: true };

export const draftAt = ({ drafts }: AskFormState, index: number) => drafts[index] ?? EMPTY;

/**
 * Drafts belong to questions by index alone, so a saved state with another number of drafts can't
 * be used.
 */
export const fitsQuestions = (saved: AskFormState | undefined, count: number): saved is AskFormState =>
  saved?.drafts.length === count;

/**
 * All places share the one `EMPTY` object, which works because drafts are replaced and never
 * changed in place.
 */
export const emptyForm = (count: number): AskFormState => ({ step: 0, drafts: Array(count).fill(EMPTY) });

export const withDraft = (state: AskFormState, index: number, draft: AskDraft): AskFormState => ({
  ...state,
  drafts: state.drafts.map((old, at) => (at === index ? draft : old)),
});

export const skipAt = (state: AskFormState, index: number) => withDraft(state, index, SKIPPED);

/**
 * Typed text counts beside the picks in multiple choice; in single choice it needs `otherOn` as
 * well. Blanks alone are no answer.
 */
export const isOtherChosen = ({ multiple }: AskItem, { other, otherOn }: AskDraft) =>
  (multiple || otherOn) && other.trim() !== '';

export const isOptionChosen = (item: AskItem, draft: AskDraft, option: string) =>
  item.multiple ? draft.picked.includes(option) : !isOtherChosen(item, draft) && draft.picked[0] === option;

export function pickOption(item: AskItem, draft: AskDraft, option: string): AskDraft {
  // `other` keeps its text here, so `returnToOther` can choose it again later.
  if (!item.multiple) return { ...draft, picked: [option], otherOn: false, skipped: false };
  const otherPicks = draft.picked.filter((picked) => picked !== option);
  // A shorter list means the option was picked before, so this tap removes it; otherwise it is
  // added.
  const picked = otherPicks.length < draft.picked.length ? otherPicks : [...otherPicks, option];
  return { ...draft, picked, skipped: false };
}

export function typeOther(item: AskItem, draft: AskDraft, other: string): AskDraft {
  const otherOn = other.trim() !== '';
  // Typing drops the pick of a single-choice question, but blanks alone leave it in place.
  return { picked: otherOn && !item.multiple ? [] : draft.picked, other, otherOn, skipped: false };
}

/** Chooses the typed answer again when its field gets the focus. */
export const returnToOther = (item: AskItem, draft: AskDraft): AskDraft =>
  item.multiple || !draft.other.trim() ? draft : { ...draft, picked: [], otherOn: true };

export function answersOf(item: AskItem, draft: AskDraft): string[] {
  if (draft.skipped) return [];
  const other = isOtherChosen(item, draft) ? [draft.other.trim()] : [];
  if (!item.multiple) return other.length ? other : draft.picked.slice(0, 1);
  // Answers follow the order of the options, not of the taps: picks B, A from options A, B give A,
  // B. The set merges options with the same text, and the typed answer comes last.
  return [...new Set(item.options.filter((option) => draft.picked.includes(option))), ...other];
}

export const allAnswers = (items: readonly AskItem[], state: AskFormState) =>
  items.map((item, index) => answersOf(item, draftAt(state, index)));
