/** Asked when the page ends. An app has gone to the background by then, and had its time to write. */
export const keepAtTheEnd = (_lastWords: () => string | null): void => {};

/** What was handed over then. Once. */
export const takeFromTheEnd = (): readonly string[] => [];
