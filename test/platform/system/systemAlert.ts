import type * as Device from '@/platform/system/systemAlert';

/** In tests nobody agrees. */
export const askInSystemAlert: typeof Device.askInSystemAlert = async () => false;
