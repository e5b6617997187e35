import { cutText } from '@/lib/cutText';
import { withoutGaps, withoutUnseenSigns } from '@/lib/unseenSigns';

/** What one look at the whole screen takes in. */
const MOST_LETTERS = 1000;
const MOST_LINES = 20;

/** A text that came with a link, as it may stand in the composer: nothing in it is out of sight. */
export function textFromLink(text: string): string {
  const seen = withoutGaps(withoutUnseenSigns(text));
  return cutText(seen.split('\n').slice(0, MOST_LINES).join('\n'), MOST_LETTERS);
}
