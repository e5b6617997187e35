import { useSyncExternalStore } from 'react';

// Uses the browser's own API: the library for phones also computes the number formats of every language,
// which would delay the first screen.

export const deviceLocaleTag = (): string => navigator.languages[0] ?? navigator.language;

function onChange(listener: () => void) {
  window.addEventListener('languagechange', listener);
  return () => window.removeEventListener('languagechange', listener);
}

export const useDeviceLocaleTag = () => useSyncExternalStore(onChange, deviceLocaleTag);

export const deviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
