// The library also finds out how numbers and dates are written in each language: that holds up the first screen.

export const deviceLocaleTag = (): string => navigator.languages?.[0] ?? navigator.language ?? '';

export const deviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone ?? '';
