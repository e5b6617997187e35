import { getCalendars, getLocales, useLocales } from 'expo-localization';

/** The first language that the device prefers, such as "zh-Hans-CN"; "" when unknown. */
export const deviceLocaleTag = (): string => getLocales()[0]?.languageTag ?? '';

/** The same, drawn anew when somebody changes it. */
export const useDeviceLocaleTag = (): string => useLocales()[0]?.languageTag ?? '';

/** Such as "Asia/Shanghai"; "" when unknown. */
export const deviceTimeZone = (): string => getCalendars()[0]?.timeZone ?? '';
