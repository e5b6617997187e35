import { StyleSheet, View } from 'react-native';
import { useMeantPress } from '@/ui/controls/useMeantPress';

export type BackdropProps = { onPress: () => void; color?: string };

/**
 * The area around a sheet: a press on it closes the sheet. For fingers only: it would be heard first whenever a sheet
 * opens, and the way back closes as well. Android gives the keyboard to what stands first, and its keys press nothing
 * here: whoever types on while a question comes up has not read it.
 */
export function Backdrop({ onPress, color }: BackdropProps) {
  const meant = useMeantPress();
  return (
    <View
      focusable
      importantForAccessibility="no"
      onStartShouldSetResponder={() => true}
      onResponderRelease={(event) => meant.press(event, onPress)}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
