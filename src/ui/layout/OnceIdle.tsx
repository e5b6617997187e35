import { type ReactNode, useEffect, useState } from 'react';
import { onceIdle } from '@/platform/screen/onceIdle';

/** For what is out of sight at first, as menus and sheets: it would hold up the screen that it belongs to. */
export function OnceIdle({ children }: { children: ReactNode }) {
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => onceIdle(() => setDrawn(true)), []);
  return isDrawn && children;
}
