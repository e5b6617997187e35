/** Only phones show a picture of the app in their list of recent apps. */
export const useHiddenScreenshot = (_condition: boolean) => {};
