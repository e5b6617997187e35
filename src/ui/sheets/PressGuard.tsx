import { StyleSheet, View } from 'react-native';

/** Lies over buttons that must not hear of a press yet. */
export const PressGuard = ({ onTap }: { onTap: () => void }) => (
  <View
    importantForAccessibility="no"
    onStartShouldSetResponder={() => true}
    onResponderGrant={onTap}
    style={StyleSheet.absoluteFill}
  />
);
