import { deviceLocaleTag, deviceTimeZone } from '@/platform/system/locale';
import { findDial } from './phoneNumbers';
import { timeZoneRegion } from './timeZoneRegions';

/** "CN" for "zh-Hans-CN"; "" if the tag names no region. */
export const localeRegion = (tag: string): string =>
  tag
    .split(/[-_@.#]/)
    .slice(1)
    .find((part) => /^[A-Za-z]{2}$/.test(part))
    ?.toUpperCase() ?? '';

/** The time zone is a better hint than the language, which people choose freely. */
export function deviceRegion(): string {
  const region = timeZoneRegion(deviceTimeZone());
  return findDial(region) ? region : localeRegion(deviceLocaleTag());
}
