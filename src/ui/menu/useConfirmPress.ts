import { useTemporaryState } from '@/lib/useTemporaryState';
import type { MenuItem } from './menuItems';

const ARMED_MS = 4000;

export function useConfirmPress({ label, confirmLabel }: MenuItem, act: () => void) {
  const [armed, arm] = useTemporaryState<true>();
  const press = () => {
    if (confirmLabel && !armed) return arm(true, ARMED_MS);
    arm(null);
    act();
  };
  const isArmed = armed !== null;
  return { label: (isArmed && confirmLabel) || label, isArmed, press };
}
