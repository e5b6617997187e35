/*
 * Gives a fixed version and build, and builds the request headers from them, so that both agree.
 */
import type * as Device from '@/platform/system/clientVersion';

export const clientVersion: typeof Device.clientVersion = '1.0.0';
export const clientBuild: typeof Device.clientBuild = '7';
export const clientVersionHeaders: typeof Device.clientVersionHeaders = () => ({
  'X-Client-Platform': 'android',
  'X-Client-Version': clientVersion,
  'X-Client-Build': clientBuild,
});
