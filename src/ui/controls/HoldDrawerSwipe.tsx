import { View, type ViewProps } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { useDrawerHold } from './useDrawerHold';

/** For views that are moved sideways: a swipe on them doesn't move the drawer. */
export function HoldDrawerSwipe({ active = true, ...view }: ViewProps & { active?: boolean }) {
  return (
    <GestureDetector gesture={useDrawerHold(active)}>
      <View collapsable={false} {...view} />
    </GestureDetector>
  );
}
