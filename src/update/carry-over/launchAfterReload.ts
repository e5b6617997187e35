import { bundleUpdater } from '@/platform/system/bundleUpdater';

/** True if this run began with a restart into a new version, while the app's process went on. */
export function launchAfterReload(): boolean {
  const { restartCount, isRestarting } = bundleUpdater.state();
  return restartCount > 0 || isRestarting;
}
