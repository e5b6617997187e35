/*
 * Notes each address handed to the installer. With `opens` set to false it notes nothing and
 * answers false.
 */
import type * as Device from '@/platform/system/apkInstaller';

export const installsInApp: typeof Device.installsInApp = true;

export const installer = { opens: true, opened: [] as string[] };

export const openInstaller: typeof Device.openInstaller = async (uri) => {
  if (installer.opens) installer.opened.push(uri);
  return installer.opens;
};
