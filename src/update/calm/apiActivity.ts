/** No request may have run for this long before the app switches to a new version. */
export const API_QUIET_MS = 500;
/** A request that takes longer is waiting for something, and doesn't count as busy. */
export const API_SLOW_MS = 10_000;

type RunningCall = { at: number };

const running = new Set<RunningCall>();
let lastActivity = 0;

const noteActivity = (at: number) => {
  lastActivity = Math.max(lastActivity, at);
};

/** Returns the function that marks the end of the request. Further calls do nothing. */
export function noteApiStart(at = Date.now()) {
  const call: RunningCall = { at };
  running.add(call);
  noteActivity(at);
  return (endedAt = Date.now()) => {
    if (running.delete(call)) noteActivity(endedAt);
  };
}

export const apiCallsRunning = () => running.size > 0;

/** How long no request has been running, in milliseconds. */
export function apiQuietFor(now = Date.now()): number {
  for (const call of running) if (now - call.at < API_SLOW_MS) return 0;
  return Math.max(0, now - lastActivity);
}
