import { deviceLocaleTag, deviceTimeZone } from '@/platform/system/locale';
import { findDial } from './phoneNumbers';
import { timeZoneRegion } from './timeZoneRegions';

/** The region in a locale tag ("zh-Hans-CN", "pt_BR"); "" without one. */
export const localeRegion = (tag: string): string =>
  tag
    .split(/[-_@.#]/)
    .slice(1)
    .find((part) => /^[A-Za-z]{2}$/.test(part))
    ?.toUpperCase() ?? '';

/** Where the device seems to be. The time zone says more than the language, which people choose freely. */
export function deviceRegion(): string {
  const region = timeZoneRegion(deviceTimeZone());
  return findDial(region) ? region : localeRegion(deviceLocaleTag());
}
