import { splitGraphemes } from 'unicode-segmenter/grapheme';

const MAX_CHARACTERS_PER_EVENT = 2000;
/** If a remote field gets the focus later than this after a tap, the tap wasn't the cause. */
const FOCUS_BY_TAP_MS = 1500;

export type TypingEvent =
  { readonly t: 'key'; readonly key: 'Backspace' | 'Enter' } | { readonly t: 'text'; readonly text: string };

function splitForSending(text: string): string[] {
  const characters = [...text];
  const parts: string[] = [];
  for (let start = 0; start < characters.length; start += MAX_CHARACTERS_PER_EVENT) {
    parts.push(characters.slice(start, start + MAX_CHARACTERS_PER_EVENT).join(''));
  }
  return parts;
}

/**
 * Returns the keys that turn the text `committed` into `next`, if the caret is at the end: one Backspace for
 * each character that the user sees, then the new text.
 */
export function typingDelta(committed: string, next: string, enter = false) {
  const committedLetters = [...splitGraphemes(committed)];
  let commonLetters = 0;
  let commonLength = 0;
  for (const letter of splitGraphemes(next)) {
    if (committedLetters[commonLetters] !== letter) break;
    commonLetters += 1;
    commonLength += letter.length;
  }
  const events: TypingEvent[] = [
    ...committedLetters.slice(commonLetters).map(() => ({ t: 'key', key: 'Backspace' }) as const),
    ...splitForSending(next.slice(commonLength)).map((text) => ({ t: 'text', text }) as const),
  ];
  if (enter) events.push({ t: 'key', key: 'Enter' });
  return { committed: next, events };
}

/**
 * Whether the user's tap has focused a remote text field, so that the keyboard should open. `tappedAt` is 0
 * if there was no tap.
 */
export const shouldFocusRemoteInput = (hasFocus: boolean, tappedAt: number, now = Date.now()): boolean =>
  hasFocus && tappedAt > 0 && now >= tappedAt && now - tappedAt <= FOCUS_BY_TAP_MS;
