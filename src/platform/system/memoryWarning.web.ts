/** Browsers never tell. */
export const onMemoryWarning = (_listener: () => void) => () => {};
