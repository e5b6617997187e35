/**
 * Does nothing, so callers run on with no selection made.
 */
export const selectInput = () => {};
