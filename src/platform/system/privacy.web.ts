/** Browsers keep pages of others apart, and show every window as it is. */
export const forgetPages = async (): Promise<void> => {};

export const useHiddenPicture = (_condition: boolean) => {};
