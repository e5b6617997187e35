import { useSyncExternalStore } from 'react';

// Doesn't use the phone's library, which also computes the number formats of every language and would delay
// the first screen.

export const deviceLocaleTag = (): string => navigator.languages[0] ?? navigator.language;

function onChange(listener: () => void) {
  window.addEventListener('languagechange', listener);
  return () => window.removeEventListener('languagechange', listener);
}

export const useDeviceLocaleTag = () => useSyncExternalStore(onChange, deviceLocaleTag);

export const deviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
