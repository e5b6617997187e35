import { useSyncExternalStore } from 'react';

// The phone's library would also find out how numbers are written in each language: that holds up the first screen.

export const deviceLocaleTag = (): string => navigator.languages[0] ?? navigator.language;

function onChange(listener: () => void) {
  window.addEventListener('languagechange', listener);
  return () => window.removeEventListener('languagechange', listener);
}

/** The same, drawn anew when somebody changes it. */
export const useDeviceLocaleTag = () => useSyncExternalStore(onChange, deviceLocaleTag);

export const deviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
