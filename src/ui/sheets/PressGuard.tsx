import { StyleSheet, View } from 'react-native';

/** Lies over buttons that must not hear of a press yet. */
export const PressGuard = () => (
  <View
    importantForAccessibility="no"
    onStartShouldSetResponder={() => true}
    style={StyleSheet.absoluteFill}
  />
);
