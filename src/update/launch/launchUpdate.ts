import { createTimers } from '@/lib/timers';
import { appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { changeGate, gate, isSwitching } from '../gate/gateState';
import { replyRunning } from '../gate/liveReplies';
import { isNewVersionReady } from '../gate/updateChecks';
import { reloadIntoUpdate } from '../switching/reloadIntoUpdate';
import { launchSwitchAllowed } from './launchView';

/** The update page of the launch stays at least this long, so that people can read it. */
const MIN_SHOWN_MS = 1200;
const GIVE_UP_MS = 8000;
/** If no download has begun this long after the check for a new version, the launch goes on. */
const NO_DOWNLOAD_MS = 1500;
/** The full progress bar is visible for this long before the restart. */
const SWITCH_AFTER_MS = 280;

export function skipLaunchUpdate() {
  const { switchStage } = gate.get();
  if (switchStage !== 'fading' && switchStage !== 'covered') changeGate({ launchView: 'open' });
}

const isStillShown = () => {
  const { launchView, hasLaunched } = gate.get();
  return launchView === 'update' && !hasLaunched;
};

async function switchAtLaunch(hasEnded: () => boolean) {
  if (!isStillShown() || isSwitching()) return;
  const isAllowed = await launchSwitchAllowed();
  if (hasEnded() || !isStillShown() || isSwitching()) return;
  if (!isAllowed) return changeGate({ launchRefused: true, launchView: 'open' });
  changeGate({ switchStage: 'announced' });
  const isWanted = () => isStillShown() && appState.current() === 'active' && !replyRunning();
  await reloadIntoUpdate(isWanted, 'launch').catch(() =>
    changeGate({ switchStage: 'none', switchFailed: true, launchView: 'open' }),
  );
}

type LaunchUpdate = { readonly isComplete: boolean; readonly canSkip: boolean };

/**
 * Follows the download at launch and then restarts into the new version, or opens the running version if the
 * download takes too long.
 */
export function followLaunchUpdate(show: (update: LaunchUpdate) => void) {
  let shown: LaunchUpdate = { isComplete: false, canSkip: false };
  const update = (next: Partial<LaunchUpdate>) => {
    shown = { ...shown, ...next };
    show(shown);
  };
  const timers = createTimers<'skip' | 'give up' | 'no download' | 'complete' | 'switch'>();
  const startedAt = Date.now();
  const oldError = bundleUpdater.state().downloadError;
  let hasDownloaded = false;
  let hasEnded = false;

  function complete() {
    timers.stop('give up', 'no download');
    update({ isComplete: true });
    timers.after('switch', SWITCH_AFTER_MS, () => void switchAtLaunch(() => hasEnded));
  }

  function checkDownload() {
    if (shown.isComplete || timers.isRunning('complete')) return;
    const { isDownloading, downloadError } = bundleUpdater.state();
    const { firstCheck } = gate.get();
    hasDownloaded ||= isDownloading;
    if (isNewVersionReady()) {
      timers.stop('no download');
      timers.after('complete', Math.max(0, startedAt + MIN_SHOWN_MS - Date.now()), complete);
      return;
    }
    if (isDownloading) return timers.stop('no download');
    const hasFailed = downloadError !== null && (hasDownloaded || downloadError !== oldError);
    if (hasFailed || firstCheck === 'failed') return skipLaunchUpdate();
    const isChecked = firstCheck !== 'looking' && firstCheck !== 'fetching';
    if (isChecked && !timers.isRunning('no download'))
      timers.after('no download', NO_DOWNLOAD_MS, skipLaunchUpdate);
  }

  timers.after('skip', MIN_SHOWN_MS, () => update({ canSkip: true }));
  timers.after('give up', GIVE_UP_MS, skipLaunchUpdate);
  const unsubscribes = [gate.subscribe(checkDownload), bundleUpdater.subscribe(checkDownload)];
  checkDownload();

  return {
    end() {
      hasEnded = true;
      timers.stopAll();
      for (const unsubscribe of unsubscribes) unsubscribe();
    },
  };
}
