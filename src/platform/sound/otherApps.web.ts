export const silenceOtherApps = (_on: boolean): void => {};
