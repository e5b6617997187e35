import type * as Device from '@/platform/system/laterScripts';

/** Phones bring all scripts with the app. */
export const scriptsAreComing: typeof Device.scriptsAreComing = () => false;
