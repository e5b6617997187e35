/*
 * Tells which build is installed and since when, with 0 for what is unknown.
 */
import { getInstallationTimeAsync } from 'expo-application';
import { config } from '@/config';
import { clientBuild } from './clientVersion';

/**
 * An empty or non-numeric text gives 0 or NaN, so the build from the config comes next.
 */
export const installedBuild: number = Number(clientBuild) || config.build || 0;

/** In milliseconds; 0 if unknown. */
export const installedAt = (): Promise<number> =>
  getInstallationTimeAsync().then(
    (time) => time.getTime() || 0,
    () => 0,
  );
