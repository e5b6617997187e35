import { StyleSheet, View } from 'react-native';
import type { BackdropProps } from './Backdrop';

/** For the pointer only. As a button it would be the first in line when a sheet opens, and Escape closes as well. */
export function Backdrop({ onPress, color }: BackdropProps) {
  return (
    <View
      onStartShouldSetResponder={() => true}
      onResponderRelease={onPress}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
