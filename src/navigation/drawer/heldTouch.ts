import { makeMutable } from 'react-native-reanimated';

/** Where the last finger went down on a view that keeps swipes to itself. Lives on a phone's UI thread. */
export const heldTouch = makeMutable({ x: -100, y: -100 });

export function drawerSwipeHeldAt(x: number, y: number): boolean {
  'worklet';
  return Math.abs(heldTouch.value.x - x) < 1 && Math.abs(heldTouch.value.y - y) < 1;
}
