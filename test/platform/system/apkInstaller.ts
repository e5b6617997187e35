import type * as Device from '@/platform/system/apkInstaller';

export const installsInApp: typeof Device.installsInApp = true;

/** What the device would find out about a file, and what its installer does. */
export const installer = { isOwn: true, opens: true, opened: [] as string[] };

export const isOwnBuild: typeof Device.isOwnBuild = async () => installer.isOwn;
export const openInstaller: typeof Device.openInstaller = async (uri) => {
  if (installer.opens) installer.opened.push(uri);
  return installer.opens;
};
