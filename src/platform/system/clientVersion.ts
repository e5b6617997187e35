import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import Constants from 'expo-constants';
import { Platform } from 'react-native';

export { onUrgentUpdateHint, readUpdateHint } from './updateHint';

/** Of the installed app, such as "1.0.0"; "" when unknown. */
export const clientVersion: string = nativeApplicationVersion ?? Constants.expoConfig?.version ?? '';
/** The number that the store counts by; "" in browsers. */
export const clientBuild: string = nativeBuildVersion ?? '';

const headers = {
  'X-Client-Platform': Platform.OS,
  ...(clientVersion && { 'X-Client-Version': clientVersion }),
  ...(clientBuild && { 'X-Client-Build': clientBuild }),
};

/** Tells the server which app asks. */
export const clientVersionHeaders = (): Readonly<Record<string, string>> => headers;
