import { makeMutable } from 'react-native-reanimated';

/** The last touch on a `HoldDrawerSwipe`, in window coordinates. */
export const heldTouch = makeMutable({ x: -100, y: -100 });

export function drawerSwipeHeldAt(x: number, y: number): boolean {
  'worklet';
  return Math.abs(heldTouch.value.x - x) < 1 && Math.abs(heldTouch.value.y - y) < 1;
}
