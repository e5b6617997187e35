export const installsInApp: boolean = false;
export const openInstaller = async (_uri: string): Promise<boolean> => false;
