/*
 * Holds a language tag and time zone that tests can change. No change is announced: a mounted view
 * sees a new tag only when it renders again.
 */
import type * as Device from '@/platform/system/locale';

let tag = 'en-US';
let timeZone = 'Asia/Shanghai';

export const deviceLocaleTag: typeof Device.deviceLocaleTag = () => tag;
export const useDeviceLocaleTag: typeof Device.useDeviceLocaleTag = () => tag;
export const deviceTimeZone: typeof Device.deviceTimeZone = () => timeZone;

export function setDeviceLocale(next: { tag?: string; timeZone?: string }) {
  // An omitted field keeps its value: passing only a tag leaves the time zone alone.
  tag = next.tag ?? tag;
  timeZone = next.timeZone ?? timeZone;
}
