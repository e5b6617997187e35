export const useHiddenPicture = (_condition: boolean) => {};
