import { useSyncExternalStore } from 'react';

// The library for phones would delay the first screen: it computes the number formats of every language.

export const deviceLocaleTag = (): string => navigator.languages[0] ?? navigator.language;

function onChange(listener: () => void) {
  window.addEventListener('languagechange', listener);
  return () => window.removeEventListener('languagechange', listener);
}

export const useDeviceLocaleTag = () => useSyncExternalStore(onChange, deviceLocaleTag);

export const deviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
