/** Browsers slow down timers in background tabs but don't pause them. */
export const wakeInBackground = (_ms: number, _wake: () => void) => {};
