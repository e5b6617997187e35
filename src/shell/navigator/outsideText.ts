import { cutText } from '@/lib/cutText';

/** What one look at the whole screen takes in. */
const MOST_LETTERS = 1000;
const MOST_LINES = 20;

/** Signs that show nothing, and turn lines around: they could say more to the assistant than to the reader. */
const UNSEEN =
  /(?!\t|\n|\u200c|\u200d|\ufe0f)[\p{Default_Ignorable_Code_Point}\p{Cc}\u2800]|(?:\u200c|\u200d|\ufe0f){3,}/gu;

/** A text that came with a link, as it may stand in the composer: nothing in it is out of sight. */
export function textFromLink(text: string): string {
  const seen = text
    .replace(/\r\n?|[\u2028\u2029]/g, '\n')
    .replace(UNSEEN, '')
    .replace(/[^\S\n]{3,}/g, ' ')
    .replace(/\n\s*\n/g, '\n\n')
    .trim();
  return cutText(seen.split('\n').slice(0, MOST_LINES).join('\n'), MOST_LETTERS);
}
