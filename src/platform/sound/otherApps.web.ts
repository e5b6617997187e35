/** Browsers can't pause other apps. */
export const silenceOtherApps = (_on: boolean): void => {};
