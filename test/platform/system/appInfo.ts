/*
 * Gives a fixed build number and an install time that tests can set.
 */
import type * as Device from '@/platform/system/appInfo';

export const installedBuild: typeof Device.installedBuild = 100;

let time = 0;
export const setInstalledAt = (next: number) => {
  time = next;
};
export const installedAt: typeof Device.installedAt = async () => time;
