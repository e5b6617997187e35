/** Browsers don't pause timers in background tabs. */
export const wakeBehind = (_ms: number, _wake: () => void) => {};
