import { appState } from '@/platform/system/appState';
import { apiQuietFor } from '../calm/apiActivity';
import { returnDoor } from '../calm/doorRules';
import { lastInputAt } from '../calm/holds';
import { gate, SETTLE_MS } from '../gate/gateState';
import { replyRunning, streamFacts } from '../gate/liveReplies';
import { checkForUpdate } from '../gate/updateChecks';
import { openInstallScreen } from './doorSwitch';

const CHECK_INTERVAL_MS = 200;

let timer: ReturnType<typeof setTimeout> | undefined;

export const stopReturnDoor = () => clearTimeout(timer);

/**
 * After a long absence: restarts into the new version at the first calm moment. If there is none, checks for
 * a newer version.
 */
export function startReturnDoor(leftAt: number) {
  stopReturnDoor();
  const dueAt = Date.now() + CHECK_INTERVAL_MS;
  timer = setTimeout(() => {
    const now = Date.now();
    const { frontAt, arrivedAt } = gate.get();
    const decision = returnDoor({
      ...streamFacts(),
      now,
      frontAt,
      // A link or notification that has brought the user back counts as input.
      lastInputAt: arrivedAt >= leftAt ? now : lastInputAt(),
      active: appState.current() === 'active',
      replyRunning: replyRunning(),
      apiQuietMs: apiQuietFor(now),
      lagMs: Math.max(0, now - dueAt),
      settleMs: SETTLE_MS,
    });
    if (decision === 'wait') return startReturnDoor(leftAt);
    const isInstalling = decision === 'go' && openInstallScreen('return');
    if (!isInstalling) void checkForUpdate();
  }, CHECK_INTERVAL_MS);
}
