import { oneLine } from '@/lib/oneLine';

/** Changes a reply's text in the same way as the transcript does for display. */
export type CleanUp = (text: string) => string;

const READ_CHARS = 400;
const COMPARED_CHARS = 200;

const headOf = (text: string) => oneLine(text.slice(0, READ_CHARS)).slice(0, COMPARED_CHARS);

function headsAgree(a: string, b: string) {
  const length = Math.min(a.length, b.length);
  return a.slice(0, length) === b.slice(0, length);
}

export function beginsAlike(saved: string, live: string, cleanUp: CleanUp): boolean {
  const head = headOf(saved);
  return headsAgree(head, headOf(live)) || headsAgree(head, headOf(cleanUp(live)));
}

/** Whether the live text differs from the saved one only because it wasn't cleaned up. */
export function isUncleanedForm(saved: string, live: string, cleanUp: CleanUp): boolean {
  const cleaned = cleanUp(live);
  return cleaned !== live && oneLine(cleaned) === oneLine(saved);
}
