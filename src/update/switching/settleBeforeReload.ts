import { createEvent } from '@/lib/event';
import { bundleUpdater, type ReloadLook } from '@/platform/system/bundleUpdater';
import { setAppQuiescing } from '../calm/quiescence';
import { type IdleResult, untilIdle } from '../calm/untilIdle';
import { changeGate } from '../gate/gateState';

const DRAWN_WITHIN_MS = 300;
const IDLE_WITHIN_MS = 2500;

const drawn = createEvent();
export const coverDrawn = drawn.emit;

const untilDrawn = () =>
  new Promise<void>((resolve) => {
    const finish = () => {
      clearTimeout(timer);
      stop();
      resolve();
    };
    const timer = setTimeout(finish, DRAWN_WITHIN_MS);
    const stop = drawn.subscribe(finish);
  });

export async function settleBeforeReload(look: ReloadLook): Promise<IdleResult> {
  const startedAt = Date.now();
  const covered = untilDrawn();
  changeGate({ switchCover: look });
  await covered;
  changeGate({ switchStage: 'covered' });
  if (!bundleUpdater.endsScreens) setAppQuiescing(true);
  const result = await untilIdle(IDLE_WITHIN_MS);
  return { ...result, ms: Date.now() - startedAt };
}
