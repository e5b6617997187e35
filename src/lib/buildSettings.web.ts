/*
 * Takes the settings from the `extra` of the Expo config, and is undefined without a config.
 */
import Constants from 'expo-constants';

export const buildSettings: Record<string, unknown> | undefined = Constants.expoConfig?.extra;
