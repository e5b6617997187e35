import { splitGraphemes } from 'unicode-segmenter/grapheme';

const MOST_LETTERS = 2000;
/** If a remote field gets the focus later than this after a tap, the tap wasn't the cause. */
const TAP_MS = 1500;

export type TypingEvent =
  { readonly t: 'key'; readonly key: 'Backspace' | 'Enter' } | { readonly t: 'text'; readonly text: string };

function piecesOf(text: string): string[] {
  const letters = [...text];
  const count = Math.ceil(letters.length / MOST_LETTERS);
  return Array.from({ length: count }, (_, place) =>
    letters.slice(place * MOST_LETTERS, (place + 1) * MOST_LETTERS).join(''),
  );
}

/** Returns the keys that turn one text into the next, if the caret is at the end. */
export function typingDelta(committed: string, next: string, enter = false) {
  const there = [...splitGraphemes(committed)];
  let [same, from] = [0, 0];
  for (const letter of splitGraphemes(next)) {
    if (there[same] !== letter) break;
    same += 1;
    from += letter.length;
  }
  const events: TypingEvent[] = [
    ...there.slice(same).map(() => ({ t: 'key', key: 'Backspace' }) as const),
    ...piecesOf(next.slice(from)).map((text) => ({ t: 'text', text }) as const),
  ];
  if (enter) events.push({ t: 'key', key: 'Enter' });
  return { committed: next, events };
}

/**
 * Whether the user's tap has focused a remote text field, so that the keyboard should open. `tappedAt` is 0
 * if there was no tap.
 */
export const shouldFocusRemoteInput = (hasFocus: boolean, tappedAt: number, now = Date.now()): boolean =>
  hasFocus && tappedAt > 0 && now >= tappedAt && now - tappedAt <= TAP_MS;
