import type { AskItem } from './askRecords';

export type AskDraft = {
  readonly picked: readonly string[];
  readonly other: string;
  /** For single-choice questions: the typed answer counts, not the picked option. */
  readonly otherOn: boolean;
  readonly skipped: boolean;
};

export type AskFormState = { readonly step: number; readonly drafts: readonly AskDraft[] };

const EMPTY: AskDraft = { picked: [], other: '', otherOn: false, skipped: false };
const SKIPPED: AskDraft = { ...EMPTY, skipped: true };

export const draftAt = ({ drafts }: AskFormState, index: number) => drafts[index] ?? EMPTY;

export const fitsQuestions = (kept: AskFormState | undefined, count: number): kept is AskFormState =>
  kept?.drafts.length === count;

export const emptyForm = (count: number): AskFormState => ({ step: 0, drafts: Array(count).fill(EMPTY) });

export const withDraft = (state: AskFormState, index: number, draft: AskDraft): AskFormState => ({
  ...state,
  drafts: state.drafts.map((old, at) => (at === index ? draft : old)),
});

export const skipAt = (state: AskFormState, index: number) => withDraft(state, index, SKIPPED);

export const otherChosen = ({ multiple }: AskItem, { other, otherOn }: AskDraft) =>
  (multiple || otherOn) && other.trim() !== '';

export const optionChosen = (item: AskItem, draft: AskDraft, option: string) =>
  item.multiple ? draft.picked.includes(option) : !otherChosen(item, draft) && draft.picked[0] === option;

export function pickOption(item: AskItem, draft: AskDraft, option: string): AskDraft {
  if (!item.multiple) return { ...draft, picked: [option], otherOn: false, skipped: false };
  const rest = draft.picked.filter((picked) => picked !== option);
  const picked = rest.length < draft.picked.length ? rest : [...rest, option];
  return { ...draft, picked, skipped: false };
}

export function typeOther(item: AskItem, draft: AskDraft, other: string): AskDraft {
  const otherOn = other.trim() !== '';
  return { picked: otherOn && !item.multiple ? [] : draft.picked, other, otherOn, skipped: false };
}

export const returnToOther = (item: AskItem, draft: AskDraft): AskDraft =>
  item.multiple || !draft.other.trim() ? draft : { ...draft, picked: [], otherOn: true };

export function answersOf(item: AskItem, draft: AskDraft): string[] {
  if (draft.skipped) return [];
  const other = otherChosen(item, draft) ? [draft.other.trim()] : [];
  if (!item.multiple) return other.length ? other : draft.picked.slice(0, 1);
  return [...new Set(item.options.filter((option) => draft.picked.includes(option))), ...other];
}

export const allAnswers = (items: readonly AskItem[], state: AskFormState) =>
  items.map((item, index) => answersOf(item, draftAt(state, index)));
