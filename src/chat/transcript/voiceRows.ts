import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import type { SpokenRow, SpokenRows } from '@/conversations/calls/spokenRows';
import { isOfCall } from '@/conversations/transcript/rowRules';
import { timestampMillis } from '@/lib/timestamps';

const savedSpeech = memoizeRows(
  (rows) => rows.filter((row) => row.persisted && isOfCall(row)),
  (saved, { before, after }) => (isOfCall(before) || isOfCall(after) ? null : saved),
);

export function unsavedSpeech(spoken: SpokenRows, rows: Rows): Rows {
  if (!spoken.length) return [];
  const saved = savedSpeech(rows);
  const named = new Set(spoken.map(({ serverId }) => serverId));
  const unnamed = saved.filter(({ id, role }) => role === 'user' && !named.has(id));
  /** The id under which the last line of a call is saved isn't known, so texts are compared. */
  const isFound = (row: SpokenRow) =>
    row.endedAt !== undefined &&
    spoken.some(
      ({ call, turnId, bubble }) =>
        call === row.call &&
        turnId === row.turnId &&
        bubble.role === 'user' &&
        unnamed.some(({ text }) => text?.startsWith(bubble.text ?? '')),
    );
  const isSaved = (row: SpokenRow) =>
    row.serverId ? saved.some(({ id }) => id === row.serverId) : isFound(row);
  return spoken.flatMap((row) => (row.inChat || isSaved(row) ? [] : [row.bubble]));
}

export function placeVoiceRows(items: Rows, spoken: Rows): Rows {
  if (!spoken.length) return items;
  let latest = 0;
  const timed = spoken.map((row) => {
    const time = timestampMillis(row.at);
    latest = Number.isNaN(time) ? Number.POSITIVE_INFINITY : Math.max(latest, time);
    return { row, time: latest };
  });
  const placed = items.slice();
  let place = placed.length;
  for (const { row, time } of timed.reverse()) {
    while (place > 0 && timestampMillis(placed[place - 1]?.at) > time) place -= 1;
    placed.splice(place, 0, row);
  }
  return placed;
}
