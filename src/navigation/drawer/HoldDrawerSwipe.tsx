import { useMemo } from 'react';
import { View, type ViewProps } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { heldTouch } from './heldTouch';

/** A view on which a swipe doesn't move the drawer: it scrolls sideways itself. */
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
