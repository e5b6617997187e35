/** Browsers never tell. */
export const onMemoryWarning = (_listener: () => void) => () => {};

/** They lead back to the open page by themselves. */
export const isBroughtBack = () => false;
