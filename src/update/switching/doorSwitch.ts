import { keyboard } from '@/platform/screen/keyboard';
import { appState } from '@/platform/system/appState';
import { caughtUp } from '../calm/doorRules';
import { lastInputAt } from '../calm/holds';
import { appQuiescing, onAppQuiesce } from '../calm/quiescence';
import { forgetResumeRoute } from '../carry-over/resumeRoute';
import { saveUpdateDrafts } from '../carry-over/updateDrafts';
import { hasWaitingSharedFiles } from '../gate/arrivals';
import { changeGate, gate, type InstallDoor, isSwitching } from '../gate/gateState';
import { replyRunning, streamFacts } from '../gate/liveReplies';
import { isWaitingForNextLaunch, keepForNextLaunch, storePageForNextRun } from '../gate/nextLaunch';
import { inAppSwitchAllowed } from '../gate/releaseWatch';
import { switchUnsafeHere } from '../gate/routeRules';
import { isNothingInProgress, keyboardIdle } from '../gate/updateCalm';
import { beforeDeadline, isNewVersionReady, otaBusy } from '../gate/updateChecks';
import { updateSheets } from '../release/updateSheets';
import { reloadIntoUpdate } from './reloadIntoUpdate';

const SAVE_TIMEOUT_MS = 1500;

/** Whether a restart would interrupt nothing. */
function maySwitchHere(): boolean {
  const { switchFailed, frontAt } = gate.get();
  const { signedIn, snapshotAt } = streamFacts();
  const { prompt, whatsNew, notice } = updateSheets;
  // The account feed is closed once the screens are unmounted.
  const isFeedCurrent = appQuiescing() || !signedIn || snapshotAt >= frontAt;
  return (
    isNothingInProgress() &&
    inAppSwitchAllowed() &&
    !switchFailed &&
    !switchUnsafeHere() &&
    !hasWaitingSharedFiles() &&
    !(prompt || whatsNew || notice) &&
    !replyRunning() &&
    isFeedCurrent
  );
}

/** Returns false if a restart isn't possible now. */
export function openInstallScreen(door: InstallDoor): boolean {
  const { launchView, frontAt } = gate.get();
  const isPossible = !isSwitching() && launchView !== 'update' && isNewVersionReady();
  if (!isPossible || !maySwitchHere() || !caughtUp({ ...streamFacts(), frontAt })) return false;
  if (!keyboardIdle() || otaBusy()) return false;
  updateSheets.screen = true;
  // Browsers can't close the keyboard: typing on cancels the restart.
  if (keyboard.frame()) keyboard.dismiss();
  changeGate({ switchStage: 'announced', installScreen: { door, openedAt: Date.now() } });
  return true;
}

export function closeInstallScreen() {
  updateSheets.screen = false;
  changeGate({ switchStage: 'none', installScreen: null });
}

/** True if the user hasn't touched anything since the install screen appeared. */
function isStillWanted(): boolean {
  const { installScreen, arrivedAt } = gate.get();
  if (!installScreen) return false;
  const isUntouched = Math.max(arrivedAt, lastInputAt()) < installScreen.openedAt;
  return isUntouched && maySwitchHere();
}

/** False if saving has failed or takes too long. */
const finishesInTime = async (saved: Promise<boolean>) =>
  (await beforeDeadline(saved, Date.now() + SAVE_TIMEOUT_MS)) === true;

/** Resolves only if the restart was cancelled or has failed. */
async function switchFromDoor(door: InstallDoor): Promise<void> {
  const { page } = gate.get();
  let wereScreensUnmounted = false;
  const unsubscribe = onAppQuiesce(() => {
    wereScreensUnmounted = true;
  });
  try {
    const isSaved =
      (await finishesInTime(saveUpdateDrafts())) &&
      (await finishesInTime(storePageForNextRun(page).then(() => true)));
    if (!isSaved) throw new Error('The drafts could not be kept');
    await reloadIntoUpdate(isStillWanted, door);
  } catch {
    // The screens are already unmounted: the app starts again with its first page, which leads back to the
    // stored page.
    if (wereScreensUnmounted) return;
    // If the user has left the app meanwhile, the next launch uses the new version and needs the stored page.
    if (isWaitingForNextLaunch() && appState.current() !== 'active') keepForNextLaunch(appState.current());
    else await forgetResumeRoute();
  } finally {
    unsubscribe();
  }
}

/**
 * Called when the install screen was shown long enough. Restarts into the new version, unless the user has
 * begun something else.
 */
export async function finishInstallScreen(): Promise<void> {
  const { installScreen } = gate.get();
  if (!installScreen) return;
  if (isStillWanted()) {
    await switchFromDoor(installScreen.door);
    // The app still runs, so either the user has cancelled the restart, or it has failed. After a failure it
    // isn't tried again, because that would disturb the user once more.
    const hasFailed = isStillWanted();
    if (hasFailed) changeGate({ switchFailed: true, isUrgent: false });
  }
  closeInstallScreen();
}
