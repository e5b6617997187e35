import type * as Device from '@/platform/system/systemAlert';

/** Nobody is there to agree. */
export const askInSystemAlert: typeof Device.askInSystemAlert = async () => false;
