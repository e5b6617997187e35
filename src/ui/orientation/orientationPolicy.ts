import { requestOrientation, type ScreenOrientation } from '@/platform/screen/screenOrientation';
import { screenSize } from '@/platform/screen/screenSize';
import { CONFIRM_MS, CONFIRM_TRIES, settleDelay, turnMissed } from './turnTiming';

const TABLET_SCREEN = 600;

let holdCount = 0;

/** Uses the physical screen, because a tablet may show the app in a small window. */
export function isPhone(): boolean {
  const { width, height } = screenSize.screen();
  return Math.min(width, height) < TABLET_SCREEN;
}

/** Allows all orientations, also on phones, until the returned function is called. */
export function holdRotation(): () => void {
  holdCount += 1;
  let isHeld = true;
  return () => {
    if (isHeld) holdCount -= 1;
    isHeld = false;
  };
}

export const rotationHeld = () => holdCount > 0;

/** Tablets may turn freely. */
export function lockAppPortrait() {
  if (!rotationHeld()) requestSilently(isPhone() ? 'portrait' : 'any');
}

/** Android can turn the screen while the page is still leaving. */
export const lockAppPortraitAfterLeaving = lockAppPortrait;

export const allowAppRotation = () => requestOrientation('any');

/** Devices sometimes ignore a request, so it is repeated until the window has the wanted shape. */
export function lockOrientation(orientation: ScreenOrientation, stillWanted: () => boolean) {
  let tries = 0;
  const requestAndConfirm = () => {
    if (!stillWanted()) return;
    tries += 1;
    requestSilently(orientation);
    if (orientation === 'any' || tries === CONFIRM_TRIES || !isPhone()) return;
    setTimeout(() => {
      if (turnMissed(orientation, screenSize.window())) requestAndConfirm();
    }, CONFIRM_MS);
  };
  requestAndConfirm();
}

/** Android turns the screen independently of page transitions. */
export const turnDelayAfterArriving = (arrivedAt: number) => settleDelay(arrivedAt, Date.now(), false);

/** Awaited before navigating away. On Android there is nothing to wait for. */
export const turnUprightBeforeLeaving = () => Promise.resolve();

function requestSilently(orientation: ScreenOrientation) {
  // Devices that can't lock the orientation keep the current one.
  requestOrientation(orientation).catch(() => {});
}
