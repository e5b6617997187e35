import { timestampMillis } from '@/lib/timestamps';

/** A turn is a prompt and its reply. `startOf` returns the id of the prompt that a reply belongs to. */
export type TurnAccessors<Row> = {
  idOf(row: Row): string | null;
  startOf(row: Row): string | null;
  /** False for live rows. */
  saved(row: Row): boolean;
};

/** Decides between rows with the same time. */
type GoesFirst<Row> = (row: Row, other: Row) => boolean;

/**
 * Sorts messages by server time, but never puts a reply before its prompt. Messages without a valid time keep
 * their places. Returns the same list if nothing moved.
 */
export function reconcileAuthoritativeTimestampOrder<Row>(
  rows: readonly Row[],
  timeOf: (row: Row) => unknown,
  goesFirst?: GoesFirst<Row>,
  isPrompt?: (row: Row) => boolean,
  turns?: TurnAccessors<Row>,
): readonly Row[] {
  const times = rows.map((row) => timestampMillis(timeOf(row)));
  const sortTimes = isPrompt ? timesToSortBy(rows, times, isPrompt, turns) : times;

  const timed = rows.flatMap((row, index) => {
    const at = sortTimes[index] ?? Number.NaN;
    return Number.isNaN(at) ? [] : [{ index, row, at }];
  });
  const sorted = [...timed].sort((a, b) => {
    if (a.at !== b.at) return a.at - b.at;
    if (goesFirst?.(a.row, b.row)) return -1;
    if (goesFirst?.(b.row, a.row)) return 1;
    return a.index - b.index;
  });
  if (sorted.every((entry, position) => entry === timed[position])) return rows;

  const ordered = [...rows];
  timed.forEach(({ index }, position) => {
    const entry = sorted[position];
    if (entry) ordered[index] = entry.row;
  });
  return ordered;
}

/**
 * The times to sort by: a reply counts as sent no earlier than its prompt. For a prompt of 10:02 whose reply has
 * 10:01, by another server's clock, both get 10:02.
 */
function timesToSortBy<Row>(
  rows: readonly Row[],
  times: readonly number[],
  isPrompt: (row: Row) => boolean,
  turns?: TurnAccessors<Row>,
): number[] {
  const promptTimes = new Map<string, number>();
  const answeredIds = new Set<string | null>();
  if (turns) {
    rows.forEach((row, index) => {
      if (!isPrompt(row)) {
        const start = turns.startOf(row);
        if (start) answeredIds.add(start);
        return;
      }
      const id = turns.idOf(row);
      const time = times[index] ?? Number.NaN;
      if (id && !Number.isNaN(time)) promptTimes.set(id, time);
    });
  }

  let latestPromptTime = Number.NEGATIVE_INFINITY;
  /** The last prompt, and those right before it that share its reply. */
  let latestPrompts = new Set<string | null>();
  let lastWasPrompt = false;
  return rows.map((row, index) => {
    const sentAt = times[index] ?? Number.NaN;
    if (isPrompt(row)) {
      const id = turns?.idOf(row) ?? null;
      // A prompt with a reply of its own begins a new group.
      if (!lastWasPrompt || answeredIds.has(id)) latestPrompts = new Set();
      lastWasPrompt = true;
      latestPrompts.add(id);
      if (!Number.isNaN(sentAt)) latestPromptTime = sentAt;
      return sentAt;
    }
    lastWasPrompt = false;
    if (Number.isNaN(sentAt)) return sentAt;
    const start = turns?.startOf(row) ?? null;
    const answersEarlierPrompt = start !== null && !latestPrompts.has(start);
    if (answersEarlierPrompt) {
      const promptTime = promptTimes.get(start);
      if (promptTime !== undefined) return Math.max(sentAt, promptTime);
      // The prompt is on a page that isn't loaded.
      if (turns?.saved(row)) return sentAt;
    }
    return Math.max(sentAt, latestPromptTime);
  });
}

export function insertByAuthoritativeTimestamp<Row>(
  rows: readonly Row[],
  row: Row,
  timeOf: (row: Row) => unknown,
  goesFirst?: GoesFirst<Row>,
): Row[] {
  const time = timestampMillis(timeOf(row));
  const position = rows.findIndex((other) => {
    const otherTime = timestampMillis(timeOf(other));
    return otherTime > time || (otherTime === time && goesFirst?.(row, other) === true);
  });
  return position < 0 ? [...rows, row] : [...rows.slice(0, position), row, ...rows.slice(position)];
}

/** Returns `at`, or `floor` if `at` is earlier. */
export function notBeforeTimestamp<T>(at: T, floor: T): T {
  const earliest = timestampMillis(floor);
  return Number.isNaN(earliest) || timestampMillis(at) >= earliest ? at : floor;
}

type TurnRow = {
  id?: string;
  persisted?: boolean;
  metadata?: { turn_root_client_message_id?: unknown } | null;
  steers?: readonly unknown[];
};

const textOrNull = (value: unknown) => (typeof value === 'string' && value ? value : null);

export const transcriptTurn: TurnAccessors<TurnRow> = {
  idOf: (row) => textOrNull(row.id),
  startOf: (row) => textOrNull(row.metadata?.turn_root_client_message_id),
  saved: (row) => row.persisted === true,
};

/** `moreRoots` are the ids of further messages of the same turn. */
export function isTurnReply(row: TurnRow, rootId: string, moreRoots?: ReadonlySet<string>): boolean {
  const start = transcriptTurn.startOf(row);
  // A live row without a root counts as part of the running turn.
  if (!start) return !transcriptTurn.saved(row);
  if (start === rootId || moreRoots?.has(start)) return true;
  // A message that was sent into this reply belongs to its turn, too.
  return (row.steers ?? []).some(
    (steer) =>
      typeof steer === 'object' && steer !== null && Reflect.get(steer, 'client_message_id') === rootId,
  );
}
