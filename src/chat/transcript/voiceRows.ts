import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import type { SpokenRow, SpokenRows } from '@/conversations/calls/spokenRows';
import { isCallMessage } from '@/conversations/transcript/rowRules';
import { timestampMillis } from '@/lib/timestamps';

const savedSpeech = memoizeRows(
  (rows) => rows.filter((row) => row.persisted && isCallMessage(row)),
  (saved, { before, after }) => (isCallMessage(before) || isCallMessage(after) ? null : saved),
);

/** What was said in a call and isn't in the saved messages yet. */
export function unsavedSpeech(spoken: SpokenRows, rows: Rows): Rows {
  if (!spoken.length) return [];
  const saved = savedSpeech(rows);
  const knownIds = new Set(spoken.map(({ serverId }) => serverId));
  const unmatched = saved.filter(({ id, role }) => role === 'user' && !knownIds.has(id));
  /**
   * A call may end before the app gets the ids of its last turn. The turn counts as saved if a saved message
   * begins with what the user said in it.
   */
  const isTurnSaved = (row: SpokenRow) =>
    row.endedAt !== undefined &&
    spoken.some(
      ({ call, turnId, bubble }) =>
        call === row.call &&
        turnId === row.turnId &&
        bubble.role === 'user' &&
        unmatched.some(({ text }) => text?.startsWith(bubble.text ?? '')),
    );
  const isSaved = (row: SpokenRow) =>
    row.serverId ? saved.some(({ id }) => id === row.serverId) : isTurnSaved(row);
  return spoken.flatMap((row) => (row.inChat || isSaved(row) ? [] : [row.bubble]));
}

/** Puts spoken rows between the others by their time, in the order in which they were said. */
export function placeVoiceRows(items: Rows, spoken: Rows): Rows {
  if (!spoken.length) return items;
  let latest = 0;
  const timed = spoken.map((row) => {
    const time = timestampMillis(row.at);
    // A row without a time goes to the end, and so do all that were said after it.
    latest = Number.isNaN(time) ? Number.POSITIVE_INFINITY : Math.max(latest, time);
    return { row, time: latest };
  });
  const placed = items.slice();
  let index = placed.length;
  for (const { row, time } of timed.reverse()) {
    while (index > 0 && timestampMillis(placed[index - 1]?.at) > time) index -= 1;
    placed.splice(index, 0, row);
  }
  return placed;
}
