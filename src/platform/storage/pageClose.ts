/** Phones need nothing here: the app has time to write when it goes to the background. */
export const saveOnPageClose = (_textToSave: () => string | null): void => {};

export const takeSavedOnPageClose = (): readonly string[] => [];
