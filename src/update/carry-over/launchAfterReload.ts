import { bundleUpdater } from '@/platform/system/bundleUpdater';

/** Whether this run began with a restart into a new version, without the app having ended. */
export function launchAfterReload(): boolean {
  const { restartCount, isRestarting } = bundleUpdater.state();
  return restartCount > 0 || isRestarting;
}
