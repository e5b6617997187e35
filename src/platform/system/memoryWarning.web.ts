/** Browsers don't report low memory. */
export const onMemoryWarning = (_listener: () => void) => () => {};
