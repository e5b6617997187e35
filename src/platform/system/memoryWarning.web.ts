/** Browsers don't report that memory is short. */
export const onMemoryWarning = (_listener: () => void) => () => {};
