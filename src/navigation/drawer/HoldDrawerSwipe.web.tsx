import { View, type ViewProps } from 'react-native';

/** Browsers open the drawer by its button only, so there is no swipe to hold back. */
export const HoldDrawerSwipe = ({ active: _, ...view }: ViewProps & { active?: boolean }) => (
  <View {...view} />
);
