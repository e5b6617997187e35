/** Browsers don't pause timers in background tabs. */
export const wakeInBackground = (_ms: number, _wake: () => void) => {};
