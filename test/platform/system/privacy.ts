import type * as Device from '@/platform/system/privacy';

/** Data stored by web pages. */
export const storedByPages = new Set<string>();

export const forgetPages: typeof Device.forgetPages = async () => storedByPages.clear();

export const useHiddenPicture: typeof Device.useHiddenPicture = () => {};
