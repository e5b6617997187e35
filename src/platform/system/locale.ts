import { getCalendars, getLocales, useLocales } from 'expo-localization';

/** The device's preferred language, such as "zh-Hans-CN"; "" if unknown. */
export const deviceLocaleTag = (): string => getLocales()[0]?.languageTag ?? '';

export const useDeviceLocaleTag = (): string => useLocales()[0]?.languageTag ?? '';

/** The device's time zone, such as "Asia/Shanghai"; "" if unknown. */
export const deviceTimeZone = (): string => getCalendars()[0]?.timeZone ?? '';
