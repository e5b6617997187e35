import { useEffect } from 'react';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { areScriptsLoading } from '@/platform/system/lazyScripts';
import { launchAfterReload } from '@/update/carry-over/launchAfterReload';
import { lastInputAt } from '../calm/holds';
import { changeGate, gate, type LaunchView } from '../gate/gateState';
import { inAppSwitchAllowed, isSwitchUnknown, readStoredSwitch, releaseUnderWay } from '../gate/releaseWatch';
import { beforeDeadline, checkFirst } from '../gate/updateChecks';
import { updateIsShown } from '../release/updateSheets';
import { scheduleShowcaseSync } from '../showcase/showcaseSync';

export { launchAfterReload };

const DECIDED_WITHIN_MS = 2500;
const ALLOWED_WITHIN_MS = 1500;

function decide(): LaunchView {
  const { launchShown, openedForSomething, switchFailed, firstCheck, hasFetched, startedAt } = gate.get();
  const isOver = launchShown || openedForSomething || switchFailed;
  if (!bundleUpdater.isEnabled || isOver || launchAfterReload() || !inAppSwitchAllowed()) return 'open';

  const { isAvailable, isChecking, isDownloading, isPending, hasChecked, checkError } = bundleUpdater.state();
  const isInSight = hasFetched || firstCheck === 'fetching' || firstCheck === 'found';
  if (isInSight || isAvailable || isDownloading || isPending)
    return isSwitchUnknown() || lastInputAt() ? 'open' : 'update';

  const isAnswered = firstCheck === 'nothing' || firstCheck === 'failed' || checkError !== null;
  const hasLooked = hasChecked && !isChecking;
  return isAnswered || hasLooked || Date.now() - startedAt >= DECIDED_WITHIN_MS ? 'open' : 'wait';
}

function look() {
  if (gate.get().launchView !== 'wait') return;
  const launchView = decide();
  if (launchView !== 'wait') changeGate({ launchView });
}

export function followLaunch(): () => void {
  void checkFirst();
  look();
  const late = setTimeout(look, Math.max(0, gate.get().startedAt + DECIDED_WITHIN_MS - Date.now()));
  const stops = [gate.subscribe(look), bundleUpdater.subscribe(look)];
  return () => {
    clearTimeout(late);
    for (const stop of stops) stop();
  };
}

/** `forSomething`: the launch leads to a certain page, for example from a notification or with shared files. */
export function useLaunchView(forSomething = false): LaunchView {
  useEffect(() => {
    if (forSomething) changeGate({ openedForSomething: true });
  }, [forSomething]);
  useEffect(followLaunch, []);
  return gate.use(({ launchView }) => launchView);
}

export function markLaunchShown() {
  const { launchShown, launchView, switchStage, openedForSomething } = gate.get();
  if (launchShown || switchStage === 'leaving' || switchStage === 'covered') return;
  changeGate({
    launchShown: true,
    launchView: 'open',
    doorAt: Date.now(),
    // While the launch screen still waits, only a link can have opened a page.
    openedForSomething: openedForSomething || launchView === 'wait',
  });
  scheduleShowcaseSync(() => updateIsShown() || areScriptsLoading());
}

export async function launchSwitchAllowed(): Promise<boolean> {
  const deadline = Date.now() + ALLOWED_WITHIN_MS;
  if (!gate.get().release) {
    await beforeDeadline(readStoredSwitch(), deadline);
    await beforeDeadline(releaseUnderWay() ?? Promise.resolve(), deadline);
  }
  return !isSwitchUnknown() && inAppSwitchAllowed();
}
