import { oneLine } from '@/lib/oneLine';

/** Changes reply text for display, as the transcript does. */
export type CleanUp = (text: string) => string;

const HEAD_SOURCE = 400;
const HEAD = 200;

const headOf = (text: string) => oneLine(text.slice(0, HEAD_SOURCE)).slice(0, HEAD);

function headsAgree(a: string, b: string) {
  const length = Math.min(a.length, b.length);
  return a.slice(0, length) === b.slice(0, length);
}

/** Whether a saved and a live text begin alike, be the live one cleaned for display or not. */
export function beginsAlike(saved: string, live: string, cleanUp: CleanUp): boolean {
  const head = headOf(saved);
  return headsAgree(head, headOf(live)) || headsAgree(head, headOf(cleanUp(live)));
}

/** Whether a live text says the same as the saved one and only lacks the clean-up for display. */
export function isUncleanedForm(saved: string, live: string, cleanUp: CleanUp): boolean {
  const cleaned = cleanUp(live);
  return cleaned !== live && oneLine(cleaned) === oneLine(saved);
}
