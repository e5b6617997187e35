import { lockAsync, OrientationLock } from 'expo-screen-orientation';

/** "any" allows every orientation that the system's settings allow. */
export type ScreenOrientation = 'portrait' | 'landscape' | 'any';

const LOCKS: Record<ScreenOrientation, OrientationLock> = {
  portrait: OrientationLock.PORTRAIT_UP,
  landscape: OrientationLock.LANDSCAPE,
  any: OrientationLock.DEFAULT,
};

/** Rejects if the device can't lock its orientation, as on most computers. */
export const requestOrientation = (orientation: ScreenOrientation): Promise<void> =>
  lockAsync(LOCKS[orientation]);
