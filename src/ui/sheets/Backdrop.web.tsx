import { useMeantPress } from '@/ui/controls/useMeantPress';
import type { BackdropProps } from './Backdrop';

/**
 * For the pointer only: as a button it would be the first in line when a sheet opens, and Escape closes as well. A touch is
 * over before the browser makes a click of it: a sheet that closed by then would hand that on to what lies below.
 */
export function Backdrop({ onPress, color }: BackdropProps) {
  const meant = useMeantPress();
  return (
    <div
      onClick={(event) => meant.press(event, onPress)}
      style={{ position: 'absolute', inset: 0, backgroundColor: color }}
    />
  );
}
