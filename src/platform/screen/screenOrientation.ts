import { lockAsync, OrientationLock } from 'expo-screen-orientation';

/** "any" is every way that the system lets the app turn. */
export type ScreenOrientation = 'portrait' | 'landscape' | 'any';

const LOCKS: Record<ScreenOrientation, OrientationLock> = {
  portrait: OrientationLock.PORTRAIT_UP,
  landscape: OrientationLock.LANDSCAPE,
  any: OrientationLock.DEFAULT,
};

/** Fails where the screen can't be held, as on most computers. */
export const requestOrientation = (orientation: ScreenOrientation): Promise<void> =>
  lockAsync(LOCKS[orientation]);
