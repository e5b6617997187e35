/** Browsers never recreate a window while its scripts keep running. */
export const ReopenPageInNewWindow = () => null;
