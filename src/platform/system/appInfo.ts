import { getInstallationTimeAsync } from 'expo-application';
import { config } from '@/config';
import { clientBuild } from './clientVersion';

/** The number by which stores count the installed app's build; 0 when unknown. */
export const installedBuild: number = Number(clientBuild) || config.build || 0;

/** When the app came onto the device, 0 when nobody knows. */
export const installedAt = (): Promise<number> =>
  getInstallationTimeAsync().then(
    (time) => time.getTime() || 0,
    () => 0,
  );
