import { cutText } from '@/lib/cutText';
import { arrivedText } from '@/lib/unseenSigns';

/** What one look at the whole screen takes in. */
const MOST_LETTERS = 1000;
const MOST_LINES = 20;

/** A text that came with a link, as it may stand in the composer: nothing in it is out of sight. */
export function textFromLink(text: string): string {
  return cutText(arrivedText(text).split('\n').slice(0, MOST_LINES).join('\n'), MOST_LETTERS);
}
