import { type AppPhase, appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { onUrgentUpdateHint } from '@/platform/system/clientVersion';
import { changeGate, gate } from './gate/gateState';
import { followNextLaunch } from './gate/nextLaunch';
import { fetchRelease, inAppSwitchAllowed, readStoredSwitch, urgentSince } from './gate/releaseWatch';
import { checkFirst, checkForUpdate, dropRetry, newVersionReady } from './gate/updateChecks';
import { followSwitches } from './reports/switchReports';
import { stopLateSaves } from './switching/lateSaves';
import { startReturnDoor, stopReturnDoor } from './switching/returnDoor';
import { followUrgent } from './switching/urgentDoor';

/** After an absence of this length, returning counts like a launch. */
const LONG_ABSENCE_MS = 60_000;
const CHECK_EVERY_MS = 600_000;
const HINTS_APART_MS = 120_000;

const becomeUrgent = () => changeGate({ isUrgent: true });

async function readRelease(atEntry: boolean) {
  await fetchRelease(atEntry);
  const urgentAfter = urgentSince(bundleUpdater.running.createdAt);
  if (urgentAfter === null || gate.get().isUrgent) return;
  becomeUrgent();
  const lies = bundleUpdater.state().downloadedCreatedAt;
  if (!newVersionReady() || lies === null || lies < urgentAfter) await checkForUpdate();
}

/**
 * Downloads new versions and restarts the app into them (a "switch", see `switching/reloadIntoUpdate.ts`),
 * until the returned function is called. A switch only happens at a "door": a launch, the return after a long
 * absence, or a calm moment when the server calls a version urgent. `holdUpdate` prevents a switch while work
 * would be lost. `gate/gateState.ts` has all states.
 */
export function followUpdates(): () => void {
  let leftAt: number | null = null;
  let hintFollowedAt: number | null = null;

  function comeBack() {
    const now = Date.now();
    const cameFrom = leftAt;
    leftAt = null;
    if (cameFrom !== null) changeGate({ frontAt: now });
    const isDoor = cameFrom !== null && now - cameFrom >= LONG_ABSENCE_MS && gate.get().launchShown;
    if (isDoor) changeGate({ doorAt: now, isFirstDoor: false });
    if (isDoor && newVersionReady() && !gate.get().switchFailed && inAppSwitchAllowed())
      startReturnDoor(cameFrom);
    else void checkForUpdate();
    void readRelease(true);
  }

  function followPhase(phase: AppPhase) {
    if (phase === 'active') return comeBack();
    if (phase !== 'background') return;
    leftAt = Date.now();
    dropRetry();
  }

  function followHint() {
    becomeUrgent();
    const now = Date.now();
    const isTooSoon = hintFollowedAt !== null && now - hintFollowedAt < HINTS_APART_MS;
    if (newVersionReady() || isTooSoon) return;
    hintFollowedAt = now;
    void checkForUpdate();
  }

  const regular = setInterval(() => {
    if (appState.current() !== 'active') return;
    void checkForUpdate();
    void readRelease(false);
  }, CHECK_EVERY_MS);

  void readStoredSwitch();
  void checkFirst();
  void readRelease(true);
  const stops = [
    followNextLaunch(),
    followUrgent(),
    followSwitches(gate.get().startedAt),
    appState.subscribe(followPhase),
    onUrgentUpdateHint(followHint),
  ];
  return () => {
    clearInterval(regular);
    dropRetry();
    stopReturnDoor();
    stopLateSaves();
    for (const stop of stops) stop();
  };
}
