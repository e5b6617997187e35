import type * as Device from '@/platform/system/privacy';

/** What web pages have stored. */
export const storedByPages = new Set<string>();

export const forgetPages: typeof Device.forgetPages = async () => storedByPages.clear();

export const useHiddenPicture: typeof Device.useHiddenPicture = () => {};
