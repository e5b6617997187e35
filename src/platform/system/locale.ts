/*
 * Takes the language tag and time zone from the first entry the device lists, or an empty string
 * if there is none.
 */
import { getCalendars, getLocales, useLocales } from 'expo-localization';

export const deviceLocaleTag = (): string => getLocales()[0]?.languageTag ?? '';

export const useDeviceLocaleTag = (): string => useLocales()[0]?.languageTag ?? '';

export const deviceTimeZone = (): string => getCalendars()[0]?.timeZone ?? '';
