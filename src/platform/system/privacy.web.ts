/** Browsers show every window as it is. */
export const useHiddenPicture = (_condition: boolean) => {};
