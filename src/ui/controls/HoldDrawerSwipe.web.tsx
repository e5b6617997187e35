import { View, type ViewProps } from 'react-native';

/** Browsers open the drawer by its button only, so no swipe has to be blocked. */
export const HoldDrawerSwipe = ({ active: _, ...view }: ViewProps & { active?: boolean }) => (
  <View {...view} />
);
