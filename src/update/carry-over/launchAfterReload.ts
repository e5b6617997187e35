import { bundleUpdater } from '@/platform/system/bundleUpdater';

/** True if this run began with a restart into a new version that didn't end the app's process. */
export function launchAfterReload(): boolean {
  const { restartCount, isRestarting } = bundleUpdater.state();
  return restartCount > 0 || isRestarting;
}
