import { StyleSheet, View } from 'react-native';

export type BackdropProps = { onPress: () => void; color?: string };

/**
 * The area around a sheet: a press on it closes the sheet. For fingers only: it would be heard first whenever a sheet
 * opens, and the way back closes as well. Android gives the keyboard to what stands first, and its keys press nothing
 * here: whoever types on while a question comes up has not read it.
 */
export const Backdrop = ({ onPress, color }: BackdropProps) => (
  <View
    focusable
    importantForAccessibility="no"
    onStartShouldSetResponder={() => true}
    onResponderRelease={onPress}
    style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
  />
);
