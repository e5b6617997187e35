import { type ReactNode, useEffect, useState } from 'react';
import { onceIdle } from '@/platform/screen/onceIdle';

/**
 * For menus, sheets and other things that are invisible at first. Mounting them later lets the screen appear
 * sooner.
 */
export function MountWhenIdle({ children }: { children: ReactNode }) {
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => onceIdle(() => setDrawn(true)), []);
  return isDrawn && children;
}
