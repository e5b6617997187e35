/** Only browsers need this: on phones, the app has time to write when it goes to the background. */
export const saveOnPageClose = (_textToSave: () => string | null): void => {};

export const takeSavedOnPageClose = (): readonly string[] => [];
