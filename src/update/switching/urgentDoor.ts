import { appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { apiQuietFor } from '../calm/apiActivity';
import { caughtUp, urgentCalm } from '../calm/doorRules';
import { lastInputAt } from '../calm/holds';
import { gate, launchHandedOver } from '../gate/gateState';
import { streamFacts } from '../gate/liveReplies';
import { inAppSwitchAllowed } from '../gate/releaseWatch';
import { isNewVersionReady } from '../gate/updateChecks';
import { openInstallScreen } from './doorSwitch';

const CHECK_INTERVAL_MS = 3000;
const QUIET_AFTER_INPUT_MS = 4000;
const CATCH_UP_TIMEOUT_MS = 15_000;

function createUrgentCheck(frontAt: number) {
  let lastCheckAt: number | null = null;
  /** Since when the restart has been waiting for a calm moment. */
  let waitingSince: number | null = null;
  /** Since when the account feed hasn't caught up with what happened while the app was away. */
  let behindSince: number | null = null;

  /** Returns false if the account feed doesn't catch up, which makes further checks pointless. */
  return function check(): boolean {
    const now = Date.now();
    const lagMs = lastCheckAt === null ? 0 : Math.max(0, now - lastCheckAt - CHECK_INTERVAL_MS);
    lastCheckAt = now;
    const facts = { ...streamFacts(), frontAt };
    const isCaughtUp = caughtUp(facts);
    behindSince = isCaughtUp ? null : (behindSince ?? now);
    // The user is about to read what a link or a notification has opened.
    const inputAt = Math.max(lastInputAt(), gate.get().arrivedAt);
    if (!launchHandedOver() || now - inputAt < QUIET_AFTER_INPUT_MS) return true;
    if (behindSince !== null) return now - Math.max(behindSince, frontAt) < CATCH_UP_TIMEOUT_MS;

    const isCalm = urgentCalm({
      ...facts,
      now,
      active: appState.current() === 'active',
      apiQuietMs: apiQuietFor(now),
      lagMs,
      heldMs: waitingSince === null ? 0 : now - waitingSince,
    });
    waitingSince = isCalm ? null : (waitingSince ?? now);
    if (isCalm) openInstallScreen('urgent');
    return true;
  };
}

/** If the server calls a version urgent, restarts into it at the first calm moment. */
export function followUrgentUpdates(): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  /** The last return to the app (its `frontAt`) for which checks were started: they run once for each. */
  let checkedFrontAt: number | null = null;

  const stop = () => {
    clearInterval(timer);
    timer = undefined;
  };
  const startChecksIfDue = () => {
    const { isUrgent, switchFailed, frontAt } = gate.get();
    const isDue = isUrgent && !switchFailed && inAppSwitchAllowed() && isNewVersionReady();
    if (!isDue) {
      checkedFrontAt = null;
      return stop();
    }
    if (checkedFrontAt === frontAt) return;
    stop();
    checkedFrontAt = frontAt;
    const check = createUrgentCheck(frontAt);
    const step = () => {
      if (!check()) stop();
    };
    timer = setInterval(step, CHECK_INTERVAL_MS);
    step();
  };

  const unsubscribes = [gate.subscribe(startChecksIfDue), bundleUpdater.subscribe(startChecksIfDue)];
  startChecksIfDue();
  return () => {
    stop();
    for (const unsubscribe of unsubscribes) unsubscribe();
  };
}
