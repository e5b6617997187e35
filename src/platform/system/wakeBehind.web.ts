/** Browsers let timers go off in tabs that nobody looks at. */
export const wakeBehind = (_ms: number, _wake: () => void) => {};
