import { Activity, useEffect, useRef, useState } from 'react';
import { onceIdle } from '@/platform/screen/onceIdle';
import type { DrawnAheadProps } from './DrawnAhead';

/**
 * For what slides in: a browser draws it out of sight while nothing else is to be done. Only the first time takes long,
 * when its scripts have yet to run.
 */
export function DrawnAhead({ shown, mayBegin, children }: DrawnAheadProps) {
  const [isReady, setReady] = useState(false);
  const wasShown = useRef(false);
  useEffect(() => {
    if (shown) {
      wasShown.current = true;
      return () => setReady(false);
    }
    if (mayBegin && !wasShown.current) return onceIdle(() => setReady(true));
  }, [shown, mayBegin]);
  return (shown || isReady) && <Activity mode={shown ? 'visible' : 'hidden'}>{children}</Activity>;
}
