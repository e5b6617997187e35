import { useOnePress } from '@/ui/controls/useOnePress';
import type { BackdropProps } from './Backdrop';

/** A modal would give the focus to a Pressable that stands first in it. */
export function Backdrop({ onPress, color }: BackdropProps) {
  const onePress = useOnePress();
  return (
    <div
      onClick={(event) => onePress(event, onPress)}
      style={{ position: 'absolute', inset: 0, backgroundColor: color }}
    />
  );
}
