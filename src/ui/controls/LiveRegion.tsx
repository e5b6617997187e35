import { View, type ViewProps } from 'react-native';

/**
 * Screen readers speak the texts that appear inside. On phones, React Native would leave out a view that only
 * lays out others, and the live region with it.
 */
export const LiveRegion = (props: ViewProps) => (
  <View collapsable={false} accessibilityLiveRegion="polite" {...props} />
);
