import { type AppPhase, appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { onUrgentUpdateHint } from '@/platform/system/updateHint';
import { changeGate, gate } from './gate/gateState';
import { followNextLaunch } from './gate/nextLaunch';
import { fetchRelease, inAppSwitchAllowed, loadStoredSwitchAllowed, urgentSince } from './gate/releaseWatch';
import { cancelRetry, checkForUpdate, isNewVersionReady, runFirstCheck } from './gate/updateChecks';
import { followSwitchReports } from './reports/switchReports';
import { stopLateSaves } from './switching/lateSaves';
import { startReturnDoor, stopReturnDoor } from './switching/returnDoor';
import { followUrgentUpdates } from './switching/urgentDoor';

/** After an absence of this length, returning counts like a launch. */
const LONG_ABSENCE_MS = 60_000;
const CHECK_INTERVAL_MS = 600_000;
const MIN_HINT_INTERVAL_MS = 120_000;

const markUrgent = () => changeGate({ isUrgent: true });

/** Reads the server's record of new versions, and downloads a version that the server calls urgent. */
async function readRelease({ isAppEntry }: { isAppEntry: boolean }) {
  await fetchRelease(isAppEntry);
  const urgentAfter = urgentSince(bundleUpdater.running.createdAt);
  if (urgentAfter === null || gate.get().isUrgent) return;
  markUrgent();
  const { downloadedCreatedAt } = bundleUpdater.state();
  const isUrgentVersionReady =
    isNewVersionReady() && downloadedCreatedAt !== null && downloadedCreatedAt >= urgentAfter;
  if (!isUrgentVersionReady) await checkForUpdate();
}

/**
 * Downloads new versions and restarts the app into them (a "switch", see `switching/reloadIntoUpdate.ts`),
 * until the returned function is called. A switch only happens at a "door": a launch, the return after a long
 * absence, or a calm moment when the server calls a version urgent. `holdUpdate` prevents a switch while work
 * would be lost. `gate/gateState.ts` has all states.
 */
export function followUpdates(): () => void {
  let leftAt: number | null = null;
  let lastHintAt: number | null = null;

  function handleReturn() {
    const now = Date.now();
    const previousLeftAt = leftAt;
    leftAt = null;
    if (previousLeftAt !== null) changeGate({ frontAt: now });
    const isDoor =
      previousLeftAt !== null && now - previousLeftAt >= LONG_ABSENCE_MS && gate.get().hasLaunched;
    if (isDoor) changeGate({ doorAt: now, isLaunchDoor: false });
    if (isDoor && isNewVersionReady() && !gate.get().switchFailed && inAppSwitchAllowed())
      startReturnDoor(previousLeftAt);
    else void checkForUpdate();
    void readRelease({ isAppEntry: true });
  }

  function handleAppPhase(phase: AppPhase) {
    if (phase === 'active') return handleReturn();
    if (phase !== 'background') return;
    leftAt = Date.now();
    cancelRetry();
  }

  /** Any answer of the server may say that a version is urgent. */
  function handleUrgentHint() {
    markUrgent();
    const now = Date.now();
    const isTooSoon = lastHintAt !== null && now - lastHintAt < MIN_HINT_INTERVAL_MS;
    if (isNewVersionReady() || isTooSoon) return;
    lastHintAt = now;
    void checkForUpdate();
  }

  const checkTimer = setInterval(() => {
    if (appState.current() !== 'active') return;
    void checkForUpdate();
    void readRelease({ isAppEntry: false });
  }, CHECK_INTERVAL_MS);

  void loadStoredSwitchAllowed();
  void runFirstCheck();
  void readRelease({ isAppEntry: true });
  const unsubscribes = [
    followNextLaunch(),
    followUrgentUpdates(),
    followSwitchReports(gate.get().startedAt),
    appState.subscribe(handleAppPhase),
    onUrgentUpdateHint(handleUrgentHint),
  ];
  return () => {
    clearInterval(checkTimer);
    cancelRetry();
    stopReturnDoor();
    stopLateSaves();
    for (const unsubscribe of unsubscribes) unsubscribe();
  };
}
