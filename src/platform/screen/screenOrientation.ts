import { lockAsync, OrientationLock } from 'expo-screen-orientation';

export type ScreenOrientation = 'portrait' | 'landscape' | 'any';

const LOCKS: Record<ScreenOrientation, OrientationLock> = {
  portrait: OrientationLock.PORTRAIT_UP,
  landscape: OrientationLock.LANDSCAPE,
  any: OrientationLock.DEFAULT,
};

export const requestOrientation = (orientation: ScreenOrientation): Promise<void> =>
  lockAsync(LOCKS[orientation]);
