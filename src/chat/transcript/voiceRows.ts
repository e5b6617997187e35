import type { ChatRow } from '@/conversations/transcript/chatRow';
import { timestampMillis } from '@/lib/timestamps';
import type { Rows } from './rowChanges';

const isVoice = ({ id }: ChatRow) => id.startsWith('voice-');

/** Puts what was said in a call between the other rows, by its time. None stands before one that was said earlier. */
export function placeVoiceRows(items: Rows, spoken: Rows): Rows {
  if (!spoken.length) return items;
  const placed = [...items];
  let from = 0;
  for (const row of spoken) {
    const time = timestampMillis(row.at);
    const later = placed.findIndex(
      (item, place) => place >= from && !isVoice(item) && timestampMillis(item.at) > time,
    );
    const place = later < 0 ? placed.length : later;
    placed.splice(place, 0, row);
    from = place + 1;
  }
  return placed;
}
