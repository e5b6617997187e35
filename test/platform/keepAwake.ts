import type * as Device from '@/platform/keepAwake';

export const useKeepAwakeWhile: typeof Device.useKeepAwakeWhile = () => {};
