/*
 * Gives a gesture that notes in `heldTouch` where a lone finger lands, so that `drawerSwipeHeldAt`
 * can compare a touch with it.
 */
import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { heldTouch } from './heldTouch';

/** A gesture that keeps the drawer from moving. */
export const useDrawerHold = (active: boolean) =>
  useMemo(
    () =>
      Gesture.Manual()
        .enabled(active)
        .onTouchesDown((event) => {
          'worklet';
          const [touch] = event.allTouches;
          // A second finger leaves the first one's place recorded.
          if (touch && event.numberOfTouches === 1)
            heldTouch.value = { x: touch.absoluteX, y: touch.absoluteY };
        })
        .onTouchesUp((_, manager) => {
          'worklet';
          // A manual gesture has no criteria of its own for failing.
          manager.fail();
        }),
    [active],
  );
