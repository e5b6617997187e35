/** A browser's window never restarts without the scripts. */
export const PageOfWindow = () => null;
