import { createContext, use, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { isInSight } from '@/ui/layout/isInSight';

const LOOK_MS = 150;

/** Scrolls what asks among messages to its beginning; null where that is seen first anyway, or nobody looks. */
export const ShowBeginningContext = createContext<(() => void) | null>(null);

/** A list of messages goes to its end, where the button of a long form stands: what it sends may lie above the view. */
export function useBeginning() {
  const show = use(ShowBeginningContext);
  const mark = useRef<View>(null);
  const [isSeen, setSeen] = useState(true);
  const isDone = useRef(false);
  useEffect(() => {
    if (!show || isDone.current) return;
    let wasInSight = false;
    const timer = setInterval(() => {
      if (!mark.current) return;
      const isNow = isInSight(mark.current);
      // One look tells little: a list that has just grown isn't at its end yet.
      if (isNow === wasInSight) setSeen(isNow);
      isDone.current = isNow && wasInSight;
      if (isDone.current) clearInterval(timer);
      wasInSight = isNow;
    }, LOOK_MS);
    return () => clearInterval(timer);
  }, [show]);
  return { mark, showFirst: isSeen ? null : show };
}
