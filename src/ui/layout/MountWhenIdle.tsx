import { type ReactNode, useEffect, useState } from 'react';
import { onceIdle } from '@/platform/screen/onceIdle';

export function MountWhenIdle({ children }: { children: ReactNode }) {
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => onceIdle(() => setDrawn(true)), []);
  return isDrawn && children;
}
