import { isIncognitoChat } from '@/cache/incognitoChats';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { type AppPhase, appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { appQuiescing } from '../calm/quiescence';
import { lateReloadPossible } from '../carry-over/reloadFlags';
import { forgetResumeRoute, type ResumedAfter, saveResumeRoute } from '../carry-over/resumeRoute';
import { saveUpdateDrafts } from '../carry-over/updateDrafts';
import { gate, isSwitching, type OpenPage } from './gateState';
import { inAppSwitchAllowed } from './releaseWatch';
import { switchUnsafeHere } from './routeRules';
import { newVersionReady } from './updateChecks';

/** Chats can be opened again by their address alone. Other pages may need more. */
const isChatPage = ({ pathname, params }: OpenPage) =>
  /^\/(assistant|chat|rooms)(\/|$)/.test(pathname) && !isIncognitoChat(String(params.id));

export function keepPage(page: OpenPage, after: ResumedAfter = 'anything'): Promise<void> {
  const { pathname, params } = page;
  const canReturn = !switchUnsafeHere(pathname) && (after !== 'endBySystem' || isChatPage(page));
  return canReturn ? saveResumeRoute(pathname, params, after) : forgetResumeRoute();
}

let keeps = false;
let hasSaved = false;

export const keepsForNextLaunch = () => keeps;

/**
 * Stores the open page whenever the user leaves the app: Android may end the app, or the next launch may use
 * a new version.
 */
export function keepForNextLaunch(phase: AppPhase) {
  if (lateReloadPossible() || isSwitching() || appQuiescing()) return;
  const { page } = gate.get();
  if (phase !== 'active') {
    hasSaved = true;
    void keepPage(page, keeps ? 'anything' : 'endBySystem');
    if (keeps) void saveUpdateDrafts();
  } else if (hasSaved) {
    hasSaved = false;
    void forgetResumeRoute();
  }
}

export function followNextLaunch(): () => void {
  const look = () => {
    const { launchShown, launchRefused } = gate.get();
    const mustWait = launchRefused || (newVersionReady() && !inAppSwitchAllowed());
    if (keeps || !launchShown || !mustWait) return;
    keeps = true;
    keepForNextLaunch(appState.current());
  };
  const stop = combineUnsubscribes(
    gate.subscribe(look),
    bundleUpdater.subscribe(look),
    appState.subscribe(keepForNextLaunch),
  );
  look();
  return stop;
}
