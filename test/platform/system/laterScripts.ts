import type * as Device from '@/platform/system/laterScripts';

/** Phones have all scripts from the start. */
export const scriptsAreComing: typeof Device.scriptsAreComing = () => false;
