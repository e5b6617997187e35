/*
 * Fills its positioned container with a layer that passes clicks on after the double-tap check.
 * Without a colour it is see-through.
 */
import { useIgnoreDoubleTap } from '@/ui/controls/useIgnoreDoubleTap';
import type { BackdropProps } from './Backdrop';

/** A div, because modals focus their first Pressable. */
export function Backdrop({ onPress, color }: BackdropProps) {
  const ignoreDoubleTap = useIgnoreDoubleTap();
  return (
    <div
      onClick={(event) => ignoreDoubleTap(event, onPress)}
      style={{ position: 'absolute', inset: 0, backgroundColor: color }}
    />
  );
}
