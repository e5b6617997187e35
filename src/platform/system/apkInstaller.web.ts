/** A browser installs nothing. */
export const installsInApp: boolean = false;
export const isOwnBuild = async (_uri: string, _build: number): Promise<boolean> => false;
export const openInstaller = async (_uri: string): Promise<boolean> => false;
