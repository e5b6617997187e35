/** A browser's window lasts as long as the scripts do: who goes to the start there means it. */
export const PageOfWindow = () => null;
