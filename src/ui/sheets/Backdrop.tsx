import { Pressable, StyleSheet } from 'react-native';
import { useIgnoreDoubleTap } from '@/ui/controls/useIgnoreDoubleTap';

export type BackdropProps = { onPress: () => void; color?: string };

/**
 * The dimmed area around a sheet. A tap closes the sheet. Hidden from screen readers and keyboards: it would
 * be their first stop, and they close the sheet by the back button or Escape.
 */
export function Backdrop({ onPress, color }: BackdropProps) {
  const onePress = useIgnoreDoubleTap();
  return (
    <Pressable
      accessible={false}
      focusable={false}
      onPress={(event) => onePress(event, onPress)}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
