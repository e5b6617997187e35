import { Pressable, StyleSheet } from 'react-native';
import { useOnePress } from '@/ui/controls/useOnePress';

export type BackdropProps = { onPress: () => void; color?: string };

/**
 * The area around a sheet: a tap on it closes the sheet. Screen readers and keyboards pass it by: it would be first in
 * line, and the way back closes as well.
 */
export function Backdrop({ onPress, color }: BackdropProps) {
  const onePress = useOnePress();
  return (
    <Pressable
      accessible={false}
      focusable={false}
      onPress={(event) => onePress(event, onPress)}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
