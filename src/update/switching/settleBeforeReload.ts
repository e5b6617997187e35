/*
 * Hides the screens behind the cover before they are unmounted, so that the user doesn't see them
 * disappear. `SwitchStandIn` answers the new `switchCover` with `coverDrawn`; if it doesn't, a
 * timeout lets the restart go on.
 */
import { createEvent } from '@/lib/event';
import { bundleUpdater, type ReloadLook } from '@/platform/system/bundleUpdater';
import { setAppQuiescing } from '../calm/quiescence';
import { type IdleResult, untilIdle } from '../calm/untilIdle';
import { changeGate } from '../gate/gateState';

const DRAW_TIMEOUT_MS = 300;
const IDLE_TIMEOUT_MS = 2500;

const coverDrawnEvent = createEvent();
/** Call when the cover is visible. */
export const coverDrawn = coverDrawnEvent.emit;

const untilCoverDrawn = () =>
  new Promise<void>((resolve) => {
    const finish = () => {
      clearTimeout(timer);
      unsubscribe();
      resolve();
    };
    const timer = setTimeout(finish, DRAW_TIMEOUT_MS);
    const unsubscribe = coverDrawnEvent.subscribe(finish);
  });

/** Covers and unmounts the screens, then waits until the app has nothing left to do. */
export async function settleBeforeReload(look: ReloadLook): Promise<IdleResult> {
  const startedAt = Date.now();
  // Subscribes before the cover is requested, because an event emitted earlier would be missed and
  // cost the full 300 ms.
  const drawn = untilCoverDrawn();
  changeGate({ switchCover: look });
  await drawn;
  changeGate({ switchStage: 'covered' });
  if (!bundleUpdater.reloadClosesScreens) setAppQuiescing(true);
  const result = await untilIdle(IDLE_TIMEOUT_MS);
  // `ms` also includes the time for drawing the cover.
  return { ...result, ms: Date.now() - startedAt };
}
