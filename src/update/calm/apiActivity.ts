/** The API has to be quiet this long before the app may be switched to a new version. */
export const API_QUIET_MS = 500;
/** A call that takes longer is waiting for something else and doesn't count as busy. */
export const API_SLOW_MS = 10_000;

type RunningCall = { at: number };

const running = new Set<RunningCall>();
let lastActivity = 0;

const noteActivity = (at: number) => {
  lastActivity = Math.max(lastActivity, at);
};

/** Notes a server call under way. Gives the function that ends it; ending it again does nothing. */
export function noteApiStart(at = Date.now()) {
  const call: RunningCall = { at };
  running.add(call);
  noteActivity(at);
  return (endedAt = Date.now()) => {
    if (running.delete(call)) noteActivity(endedAt);
  };
}

export const apiCallsRunning = () => running.size > 0;

/** For how long no call has been under way. */
export function apiQuietFor(now = Date.now()): number {
  for (const call of running) if (now - call.at < API_SLOW_MS) return 0;
  return Math.max(0, now - lastActivity);
}
