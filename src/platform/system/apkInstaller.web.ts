/** Only the Android app can install a new version of itself. */
export const installsInApp: boolean = false;
export const openInstaller = async (_uri: string): Promise<boolean> => false;
