import type * as Device from '@/platform/system/lazyScripts';

/** Phones have all scripts from the start. */
export const areScriptsLoading: typeof Device.areScriptsLoading = () => false;
