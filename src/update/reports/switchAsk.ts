import { createEvent } from '@/lib/event';
import { parseJson } from '@/lib/parseJson';
import { pause } from '@/lib/pause';
import { flag, number, oneOf, type Read, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

export const SWITCH_ASKED = 'duriv.update.switchAsked';
/** Slow storage must not delay the restart. */
const STORE_TIMEOUT_MS = 400;

const door = oneOf('launch', 'return', 'urgent', 'tapped');
export type SwitchDoor = Read<typeof door>;

/** Stored right before the restart, so that the next run can report whether the restart worked. */
export type SwitchAsk = {
  readonly at: number;
  readonly door: SwitchDoor;
  /** The version before the restart: "embedded" or the id of an update. */
  readonly from: string | null;
  readonly quiesceMs: number;
  /** How late a timer fired right before the restart, because the scripts were busy. */
  readonly lagMs: number;
  readonly idle: boolean;
  /** The restart hasn't happened in time, but still may. */
  readonly late?: true;
  /** For a late restart: whether the updater has agreed to it. */
  readonly accepted?: boolean;
};

const readAsk = record({ at: number, door }, { from: text, quiesceMs: number, lagMs: number, idle: flag });
const readOutcome = record({}, { late: flag, accepted: flag });

const wholeMs = (value: number | null | undefined) => Math.max(0, Math.round(value ?? 0));

export const encodeAsk = (ask: SwitchAsk): string => JSON.stringify(ask);

export function parseAsk(stored: string | null): SwitchAsk | null {
  const value = parseJson(stored ?? '');
  const ask = readAsk(value);
  if (!ask || ask.at <= 0) return null;
  const { late, accepted } = readOutcome(value) ?? {};
  return {
    at: ask.at,
    door: ask.door,
    from: ask.from || null,
    quiesceMs: wholeMs(ask.quiesceMs),
    lagMs: wholeMs(ask.lagMs),
    idle: ask.idle === true,
    ...(late && { late }),
    ...(typeof accepted === 'boolean' && { accepted }),
  };
}

export async function noteSwitchAsked(ask: SwitchAsk): Promise<void> {
  const stored = keyValueStorage.setItem(SWITCH_ASKED, encodeAsk(ask)).catch(() => {});
  await Promise.race([stored, pause(STORE_TIMEOUT_MS)]);
}

/**
 * Emitted when a restart fails after its `SwitchAsk` was stored. `updaterState` is the updater's state at
 * that moment.
 */
export const switchFailedEvent = createEvent<[ask: SwitchAsk, error: unknown, updaterState: string]>();
