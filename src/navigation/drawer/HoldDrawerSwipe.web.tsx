import { View, type ViewProps } from 'react-native';

/** No swipe opens the drawer in browsers. */
export const HoldDrawerSwipe = ({ active: _, ...view }: ViewProps & { active?: boolean }) => (
  <View {...view} />
);
