/** Milliseconds without requests before the app may restart into a new version. */
export const API_QUIET_MS = 500;
/** Requests that take longer are waiting for something, and don't count as activity. */
export const API_SLOW_MS = 10_000;

type RunningCall = { at: number };

const running = new Set<RunningCall>();
let lastActivity = 0;

const noteActivity = (at: number) => {
  lastActivity = Math.max(lastActivity, at);
};

/** Returns the function that marks the end of the request. */
export function noteApiStart(at = Date.now()) {
  const call: RunningCall = { at };
  running.add(call);
  noteActivity(at);
  return (endedAt = Date.now()) => {
    if (running.delete(call)) noteActivity(endedAt);
  };
}

export const apiCallsRunning = () => running.size > 0;

/** Milliseconds since the last request ended; 0 while one is running. */
export function apiQuietFor(now = Date.now()): number {
  for (const call of running) if (now - call.at < API_SLOW_MS) return 0;
  return Math.max(0, now - lastActivity);
}
