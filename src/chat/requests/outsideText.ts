import { roomOf } from '@/lib/letterRoom';
import { arrivedText } from '@/lib/unseenSigns';

/** What one look at the whole screen takes in. */
const MOST_LETTERS = 1000;
const MOST_LINES = 20;

function fitting(text: string): string {
  let room = MOST_LETTERS;
  let end = 0;
  for (const letter of text) {
    room -= roomOf(letter);
    if (room < 0) break;
    end += letter.length;
  }
  return text.slice(0, end);
}

/** A text that others may have worded, as it may stand in the composer: nothing in it is out of sight. */
export function textFromOutside(text: string): string {
  return fitting(arrivedText(text).split('\n').slice(0, MOST_LINES).join('\n'));
}
