import { useTemporaryState } from '@/lib/useTemporaryState';
import type { MenuItem } from './menuItems';

const SECOND_PRESS_MS = 4000;

/** For items with a `confirmLabel`: the first press shows this label, the second runs the action. */
export function useConfirmPress({ label, confirmLabel }: MenuItem, act: () => void) {
  const [awaitsSecondPress, setAwaitsSecondPress] = useTemporaryState<true>();
  const press = () => {
    if (confirmLabel && !awaitsSecondPress) return setAwaitsSecondPress(true, SECOND_PRESS_MS);
    setAwaitsSecondPress(null);
    act();
  };
  const isConfirming = awaitsSecondPress !== null;
  return { label: (isConfirming && confirmLabel) || label, isConfirming, press };
}
