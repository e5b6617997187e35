import { pickerBusy } from '@/composer/attachments/pickerAccess';
import { type AppPhase, appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { appQuiescing } from '../calm/quiescence';
import { lateReloadPossible } from '../carry-over/reloadFlags';
import { forgetResumeRoute, saveResumeRoute } from '../carry-over/resumeRoute';
import { saveUpdateDrafts } from '../carry-over/updateDrafts';
import { gate, isSwitching, type OpenPage } from './gateState';
import { inAppSwitchAllowed } from './releaseWatch';
import { switchUnsafeHere } from './routeRules';
import { newVersionReady } from './updateChecks';

/** Some pages can't be opened again as they were. */
export const keepPage = ({ pathname, params }: OpenPage, late = false): Promise<void> =>
  switchUnsafeHere(pathname) ? forgetResumeRoute() : saveResumeRoute(pathname, params, late);

let keeps = false;
let hasSaved = false;

export const keepsForNextLaunch = () => keeps;

/**
 * Whenever the app is left while the next launch brings the new version, its page is kept. Also behind the system's
 * camera and pickers, which take so much memory that Android may end the app.
 */
export function keepForNextLaunch(phase: AppPhase) {
  if (lateReloadPossible() || isSwitching() || appQuiescing()) return;
  if (phase !== 'active') {
    if (!keeps && !pickerBusy()) return;
    hasSaved = true;
    void keepPage(gate.get().page);
    if (keeps) void saveUpdateDrafts();
  } else if (hasSaved) {
    hasSaved = false;
    void forgetResumeRoute();
  }
}

/** Watches whether the new version has to wait for the next launch. */
export function followNextLaunch(): () => void {
  const look = () => {
    const { launchShown, launchRefused } = gate.get();
    const mustWait = launchRefused || (newVersionReady() && !inAppSwitchAllowed());
    if (keeps || !launchShown || !mustWait) return;
    keeps = true;
    keepForNextLaunch(appState.current());
  };
  const stops = [gate.subscribe(look), bundleUpdater.subscribe(look), appState.subscribe(keepForNextLaunch)];
  look();
  return () => {
    for (const stop of stops) stop();
  };
}
