import { oneLine } from '@/lib/oneLine';

/** Changes a reply's text in the same way as the transcript does for display. */
export type CleanUp = (text: string) => string;

const MAX_READ_LENGTH = 400;
const COMPARED_LENGTH = 200;

const beginningOf = (text: string) => oneLine(text.slice(0, MAX_READ_LENGTH)).slice(0, COMPARED_LENGTH);

function haveSameBeginning(a: string, b: string) {
  const length = Math.min(a.length, b.length);
  return a.slice(0, length) === b.slice(0, length);
}

export function haveSimilarBeginning(saved: string, live: string, cleanUp: CleanUp): boolean {
  const savedBeginning = beginningOf(saved);
  return (
    haveSameBeginning(savedBeginning, beginningOf(live)) ||
    haveSameBeginning(savedBeginning, beginningOf(cleanUp(live)))
  );
}

/** Whether the live text differs from the saved one only because it wasn't cleaned up. */
export function isUncleanedForm(saved: string, live: string, cleanUp: CleanUp): boolean {
  const cleaned = cleanUp(live);
  return cleaned !== live && oneLine(cleaned) === oneLine(saved);
}
