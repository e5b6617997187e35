import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { bringScripts, leaveGoneBuild } from '@/platform/system/laterScripts';
import type { everyScreen } from './everyScreen';

type LaterScreens = { readonly screenOf: typeof everyScreen | null; readonly failed: boolean };

const TRY_AGAIN_MS = 5000;

const laterScreens = createStore<LaterScreens>({ screenOf: null, failed: false });

export const useLaterScreens = laterScreens.use;

let coming: Promise<void> | null = null;

/** Brings the screens that a browser doesn't load at first. Never fails: the store says how it went. */
export function bringLaterScreens(): Promise<void> {
  coming ??= bringScripts(() => import('./everyScreen'))
    .then(
      ({ everyScreen }) => laterScreens.set({ screenOf: everyScreen, failed: false }),
      () => laterScreens.set({ screenOf: null, failed: true }),
    )
    .finally(() => {
      coming = null;
    });
  return coming;
}

async function bringOrLeave(): Promise<void> {
  await bringLaterScreens();
  if (laterScreens.get().failed) await leaveGoneBuild();
}

/** Somebody waits for one of them: goes on until they are there, or until called off. */
export function awaitLaterScreens(): () => void {
  let isOver = false;
  void (async () => {
    while (!isOver && !laterScreens.get().screenOf) {
      await bringOrLeave();
      await pause(TRY_AGAIN_MS);
    }
  })();
  return () => {
    isOver = true;
  };
}

/** The failure gives way to the wait for another try. */
export function retryLaterScreens() {
  laterScreens.set({ screenOf: null, failed: false });
  void bringOrLeave();
}
