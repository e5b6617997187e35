/** Browsers leave that to the user. */
export const silenceOtherApps = (_on: boolean): void => {};
