import type * as Device from '@/platform/system/systemLinks';

/** Addresses opened by the system; "settings" stands for the app's own settings page. */
export const openedOutside: string[] = [];

export const HAS_APP_SETTINGS: typeof Device.HAS_APP_SETTINGS = true;
export const openSystemLink: typeof Device.openSystemLink = async (address) => {
  openedOutside.push(address);
};
export const openAppSettings: typeof Device.openAppSettings = async () => {
  openedOutside.push('settings');
};

/** The URL schemes of installed apps. */
export const installedApps = new Set<string>();

export const openAppLink: typeof Device.openAppLink = async (address) => {
  const isThere = installedApps.has(address.split(':')[0] ?? '');
  if (isThere) openedOutside.push(address);
  return isThere;
};
