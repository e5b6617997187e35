import { makeMutable } from 'react-native-reanimated';

/** Where a finger last touched a view that keeps swipes to itself. Read on the UI thread. */
export const heldTouch = makeMutable({ x: -100, y: -100 });

export function drawerSwipeHeldAt(x: number, y: number): boolean {
  'worklet';
  return Math.abs(heldTouch.value.x - x) < 1 && Math.abs(heldTouch.value.y - y) < 1;
}
