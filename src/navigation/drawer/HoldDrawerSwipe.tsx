import { useMemo } from 'react';
import { View, type ViewProps } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { heldTouch } from './heldTouch';

/** For views that scroll sideways: a swipe on them doesn't move the drawer. */
export function HoldDrawerSwipe({ active = true, ...view }: ViewProps & { active?: boolean }) {
  const noteTouch = useMemo(
    () =>
      Gesture.Manual()
        .enabled(active)
        .onTouchesDown((event) => {
          'worklet';
          const [touch] = event.allTouches;
          if (touch && event.numberOfTouches === 1)
            heldTouch.value = { x: touch.absoluteX, y: touch.absoluteY };
        })
        .onTouchesUp((_, manager) => {
          'worklet';
          manager.fail();
        }),
    [active],
  );
  return (
    <GestureDetector gesture={noteTouch}>
      <View collapsable={false} {...view} />
    </GestureDetector>
  );
}
