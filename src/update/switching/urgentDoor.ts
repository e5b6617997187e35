import { appState } from '@/platform/system/appState';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { apiQuietFor } from '../calm/apiActivity';
import { caughtUp, urgentCalm } from '../calm/doorRules';
import { lastInputAt } from '../calm/holds';
import { gate, launchHandedOver } from '../gate/gateState';
import { streamFacts } from '../gate/liveReplies';
import { inAppSwitchAllowed } from '../gate/releaseWatch';
import { newVersionReady } from '../gate/updateChecks';
import { openInstallScreen } from './doorSwitch';

const TICK_MS = 3000;
const AFTER_INPUT_MS = 4000;
const CATCH_UP_MS = 15_000;

function createWatch(frontAt: number) {
  let lastTick: number | null = null;
  let heldSince: number | null = null;
  let behindSince: number | null = null;

  /** Returns false if the account feed doesn't catch up, which makes further checks pointless. */
  return function tick(): boolean {
    const now = Date.now();
    const lagMs = lastTick === null ? 0 : Math.max(0, now - lastTick - TICK_MS);
    lastTick = now;
    const facts = { ...streamFacts(), frontAt };
    const isCaughtUp = caughtUp(facts);
    behindSince = isCaughtUp ? null : (behindSince ?? now);
    if (!launchHandedOver() || now - lastInputAt() < AFTER_INPUT_MS) return true;
    if (behindSince !== null) return now - Math.max(behindSince, frontAt) < CATCH_UP_MS;

    const isCalm = urgentCalm({
      ...facts,
      now,
      active: appState.current() === 'active',
      apiQuietMs: apiQuietFor(now),
      lagMs,
      heldMs: heldSince === null ? 0 : now - heldSince,
    });
    heldSince = isCalm ? null : (heldSince ?? now);
    if (isCalm) openInstallScreen('urgent');
    return true;
  };
}

export function followUrgent(): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  /** The last return to the app (its `frontAt`) for which checks were started: they run once for each. */
  let watchedFront: number | null = null;

  const stop = () => {
    clearInterval(timer);
    timer = undefined;
  };
  const look = () => {
    const { isUrgent, switchFailed, frontAt } = gate.get();
    const isDue = isUrgent && !switchFailed && inAppSwitchAllowed() && newVersionReady();
    if (!isDue) {
      watchedFront = null;
      return stop();
    }
    if (watchedFront === frontAt) return;
    stop();
    watchedFront = frontAt;
    const tick = createWatch(frontAt);
    const step = () => {
      if (!tick()) stop();
    };
    timer = setInterval(step, TICK_MS);
    step();
  };

  const stops = [gate.subscribe(look), bundleUpdater.subscribe(look)];
  look();
  return () => {
    stop();
    for (const leave of stops) leave();
  };
}
