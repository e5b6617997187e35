import { arrivedText } from '@/lib/unseenSigns';

/** What one look at the whole screen takes in. Chinese letters, signs and emojis take the room of two others. */
const MOST_LETTERS = 1000;
const WIDE_LETTER = /[\u1100-\u11ff\u2010-\u{10ffff}]/u;
const MOST_LINES = 20;

function fitting(text: string): string {
  let room = MOST_LETTERS;
  let end = 0;
  for (const letter of text) {
    room -= WIDE_LETTER.test(letter) ? 2 : 1;
    if (room < 0) break;
    end += letter.length;
  }
  return text.slice(0, end);
}

/** A text that others may have worded, as it may stand in the composer: nothing in it is out of sight. */
export function textFromOutside(text: string): string {
  return fitting(arrivedText(text).split('\n').slice(0, MOST_LINES).join('\n'));
}
