import { useEffect, useState } from 'react';
import { useNoModalOpen } from '@/ui/layout/openModals';

/** Longer than a sheet takes to go, and than most take from one letter to the next. */
const CALM_MS = 600;

/** Nothing is open, nobody is on the way from one sheet to the next, and nobody is typing. Null: nothing waits for it. */
export function useCalmScreen(written: string | null): boolean {
  const isFree = useNoModalOpen();
  const [isCalm, setCalm] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each letter begins the wait anew
  useEffect(() => {
    if (!isFree || written === null) return;
    const timer = setTimeout(() => setCalm(true), CALM_MS);
    return () => {
      clearTimeout(timer);
      setCalm(false);
    };
  }, [isFree, written]);
  return isFree && isCalm;
}
