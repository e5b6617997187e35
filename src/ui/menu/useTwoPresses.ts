import { DOUBLE_TAP_MS } from '@/lib/pressTimes';
import { useBriefly } from '@/lib/useBriefly';
import type { MenuItem } from './menuItems';

const ARMED_MS = 4000;

/** An item with a `confirmLabel` acts on its second press, as long as the user may still mean it. */
export function useTwoPresses({ label, confirmLabel }: MenuItem, act: () => void) {
  const [armedAt, armAt] = useBriefly<number>();
  const press = () => {
    const now = Date.now();
    if (confirmLabel && armedAt === null) return armAt(now, ARMED_MS);
    // A double tap was meant as one.
    if (armedAt !== null && now - armedAt < DOUBLE_TAP_MS) return;
    armAt(null);
    act();
  };
  const isArmed = armedAt !== null;
  return { label: (isArmed && confirmLabel) || label, isArmed, press };
}
