import { Pressable, StyleSheet } from 'react-native';
import { useIgnoreDoubleTap } from '@/ui/controls/useIgnoreDoubleTap';

export type BackdropProps = { onPress: () => void; color?: string };

/**
 * Hidden from screen readers and keyboards, which close the sheet by Back or Escape: the backdrop would be
 * their first stop.
 */
export function Backdrop({ onPress, color }: BackdropProps) {
  const ignoreDoubleTap = useIgnoreDoubleTap();
  return (
    <Pressable
      accessible={false}
      focusable={false}
      onPress={(event) => ignoreDoubleTap(event, onPress)}
      style={[StyleSheet.absoluteFill, { backgroundColor: color }]}
    />
  );
}
