import { pause } from '@/lib/pause';
import { apiCallsRunning, apiQuietFor } from './apiActivity';

type IdleOptions = {
  /** Time between two checks. */
  tickMs?: number;
  /** Number of calm checks in a row before the promise resolves. */
  ticks?: number;
  /** How late a timer may fire while the scripts count as idle. */
  lagOkMs?: number;
  now?: () => number;
  sleep?: (ms: number) => Promise<unknown>;
  busy?: () => boolean;
};

export type IdleResult = {
  /** How long the wait took. */
  ms: number;
  /** The longest delay of a timer, in milliseconds. */
  lag: number;
  /** False if the scripts were still busy after the longest wait. */
  idle: boolean;
};

const apiBusy = () => apiCallsRunning() && apiQuietFor() === 0;

/** Waits until no timer is late and no request is running, but no longer than `maxMs`. */
export async function untilIdle(
  maxMs: number,
  {
    tickMs = 60,
    ticks = 3,
    lagOkMs = 40,
    now = Date.now,
    sleep = pause,
    busy = () => false,
  }: IdleOptions = {},
): Promise<IdleResult> {
  const startedAt = now();
  let lag = 0;
  let calmTicks = 0;
  while (now() - startedAt < maxMs) {
    const at = now();
    await sleep(tickMs);
    const late = Math.max(0, now() - at - tickMs);
    lag = Math.max(lag, late);
    calmTicks = late <= lagOkMs && !apiBusy() && !busy() ? calmTicks + 1 : 0;
    if (calmTicks === ticks) return { ms: now() - startedAt, lag, idle: true };
  }
  return { ms: now() - startedAt, lag, idle: false };
}
