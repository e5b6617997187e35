import { createQueue } from '@/lib/queue';
import { fields, id as readId } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

/** A chat counts as safe when the app still runs this long after opening it. */
export const ENTRY_CRASH_WINDOW_MS = 12_000;
export const SAFE_MODE_TTL_MS = 24 * 60 * 60_000;

const KEY = 'qel.entryCrashGuard.v1';

type Mark = {
  /** The conversation. */
  id: string;
  /** When it was opened, in milliseconds. */
  t: number;
};
export type EntryGuardState = {
  /** The chat that is being opened. */
  armed?: Mark;
  /** The chat that was being opened when the app crashed. */
  tripped?: Mark;
};
/** "safe": without embedded pages, because one of them may have crashed the app. */
type EntryMode = 'safe' | 'normal';

/**
 * Returns the mode in which a chat opens, and the marks to store. `openedHere` are the chats opened since
 * the app started: their marks don't mean a crash.
 */
export function resolveEntryGuard(
  state: EntryGuardState,
  id: string,
  now: number,
  openedHere: ReadonlySet<string>,
): { mode: EntryMode; next: EntryGuardState } {
  const recentCrash = state.tripped && now - state.tripped.t < SAFE_MODE_TTL_MS ? state.tripped : undefined;
  const { armed } = state;
  const tripped = armed && !openedHere.has(armed.id) ? { id: armed.id, t: now } : recentCrash;
  const isSafe = tripped?.id === id;
  return {
    mode: isSafe ? 'safe' : 'normal',
    next: { ...(tripped && { tripped }), ...(!isSafe && { armed: { id, t: now } }) },
  };
}

export const disarmEntryGuardState = (state: EntryGuardState, id: string): EntryGuardState =>
  state.armed && state.armed.id !== id ? state : { ...(state.tripped && { tripped: state.tripped }) };

function readMark(value: unknown): Mark | undefined {
  const mark = fields(value);
  const id = readId(mark?.id);
  return id && typeof mark?.t === 'number' ? { id, t: mark.t } : undefined;
}

async function readState(): Promise<EntryGuardState> {
  try {
    const stored = fields(JSON.parse((await keyValueStorage.getItem(KEY)) ?? 'null'));
    return { armed: readMark(stored?.armed), tripped: readMark(stored?.tripped) };
  } catch {
    return {};
  }
}

async function writeState(state: EntryGuardState) {
  try {
    if (state.armed || state.tripped) await keyValueStorage.setItem(KEY, JSON.stringify(state));
    else await keyValueStorage.removeItem(KEY);
  } catch {
    // If the mark can't be stored, a chat that crashes the app opens in normal mode again.
  }
}

const oneAtATime = createQueue();
/** Chats that were opened since the app started. */
const openedHere = new Set<string>();

export const armEntryGuard = (id: string): Promise<EntryMode> =>
  oneAtATime(async () => {
    const { mode, next } = resolveEntryGuard(await readState(), id, Date.now(), openedHere);
    await writeState(next);
    if (next.armed) openedHere.add(id);
    return mode;
  });

export const disarmEntryGuard = (id: string): Promise<void> =>
  oneAtATime(async () => {
    openedHere.delete(id);
    await writeState(disarmEntryGuardState(await readState(), id));
  });
