import { appState } from '@/platform/system/appState';
import { apiQuietFor } from '../calm/apiActivity';
import { returnDoor } from '../calm/doorRules';
import { lastInputAt } from '../calm/holds';
import { gate, SETTLE_MS } from '../gate/gateState';
import { replyRunning, streamFacts } from '../gate/liveReplies';
import { checkForUpdate } from '../gate/updateChecks';
import { openInstallScreen } from './doorSwitch';

const ASK_MS = 200;

let timer: ReturnType<typeof setTimeout> | undefined;

export const stopReturnDoor = () => clearTimeout(timer);

/**
 * After a long absence: restarts into the new version at the first calm moment. If there is none, checks for
 * a newer version.
 */
export function startReturnDoor(leftAt: number) {
  stopReturnDoor();
  const due = Date.now() + ASK_MS;
  timer = setTimeout(() => {
    const now = Date.now();
    const { frontAt, arrivedAt } = gate.get();
    const answer = returnDoor({
      ...streamFacts(),
      now,
      frontAt,
      // A link or notification that has brought the user back counts as input.
      lastInputAt: arrivedAt >= leftAt ? now : lastInputAt(),
      active: appState.current() === 'active',
      replyRunning: replyRunning(),
      apiQuietMs: apiQuietFor(now),
      lagMs: Math.max(0, now - due),
      settleMs: SETTLE_MS,
    });
    if (answer === 'wait') startReturnDoor(leftAt);
    else if (answer === 'leave' || !openInstallScreen('return')) void checkForUpdate();
  }, ASK_MS);
}
