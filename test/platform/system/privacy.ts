import type * as Device from '@/platform/system/privacy';

export const useHiddenPicture: typeof Device.useHiddenPicture = () => {};
