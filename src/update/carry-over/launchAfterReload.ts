import { bundleUpdater } from '@/platform/system/bundleUpdater';

/** This run began without the app having ended: a new version took over. */
export function launchAfterReload(): boolean {
  const { restartCount, isRestarting } = bundleUpdater.state();
  return restartCount > 0 || isRestarting;
}
