export const useHiddenScreenshot = (_condition: boolean) => {};
