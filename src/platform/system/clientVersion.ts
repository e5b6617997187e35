/*
 * Works out the app's version and build once, when the module loads, and offers them as request
 * headers.
 */
import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import Constants from 'expo-constants';
import { Platform } from 'react-native';

export const clientVersion: string = nativeApplicationVersion ?? Constants.expoConfig?.version ?? '';
export const clientBuild: string = nativeBuildVersion ?? '';

/**
 * Spreading an empty string adds nothing, so an unknown version or build leaves its header out
 * instead of sending it empty.
 */
const headers = {
  'X-Client-Platform': Platform.OS,
  ...(clientVersion && { 'X-Client-Version': clientVersion }),
  ...(clientBuild && { 'X-Client-Build': clientBuild }),
};

export const clientVersionHeaders = (): Readonly<Record<string, string>> => headers;
