import { requestOrientation, type ScreenOrientation } from '@/platform/screen/screenOrientation';
import { screenSize } from '@/platform/screen/screenSize';
import { CONFIRM_MS, CONFIRM_TRIES, settleDelay, turnMissed } from './turnTiming';

const TABLET_SCREEN = 600;

/** Android turns a page where it stands. Elsewhere a turn can be part of the way to or from a page. */
const TURNS_AS_TRANSITION = false;

let holds = 0;

/** By the physical screen: a small window on a tablet is no phone. */
export function isPhone(): boolean {
  const { width, height } = screenSize.screen();
  return Math.min(width, height) < TABLET_SCREEN;
}

/** Lets the screen turn on phones too until the release is called. */
export function holdRotation(): () => void {
  holds += 1;
  let held = true;
  return () => {
    if (held) holds -= 1;
    held = false;
  };
}

export const rotationHeld = () => holds > 0;

/** Phones stand upright and tablets as they like, unless somebody holds the rotation. */
export function lockAppPortrait() {
  if (!rotationHeld()) request(isPhone() ? 'portrait' : 'any');
}

/** After a page that turned the screen. */
export const lockAppPortraitAfterLeaving = lockAppPortrait;

export const allowAppRotation = () => requestOrientation('any');

/** Asks for an orientation, on phones again while the window doesn't follow and the caller still wants it. */
export function lockOrientation(orientation: ScreenOrientation, stillWanted: () => boolean) {
  let asked = 0;
  const ask = () => {
    if (!stillWanted()) return;
    asked += 1;
    request(orientation);
    if (orientation === 'any' || asked === CONFIRM_TRIES || !isPhone()) return;
    setTimeout(() => {
      if (turnMissed(orientation, screenSize.window())) ask();
    }, CONFIRM_MS);
  };
  ask();
}

export const turnDelayAfterArriving = (arrivedAt: number) =>
  settleDelay(arrivedAt, Date.now(), TURNS_AS_TRANSITION);

/** Callers leave their page when it settles. */
export const turnUprightBeforeLeaving = () => Promise.resolve();

function request(orientation: ScreenOrientation) {
  // Where the screen can't be held it stays as it is.
  requestOrientation(orientation).catch(() => {});
}
