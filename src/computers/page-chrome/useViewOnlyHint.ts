/*
 * Keeps a flag that is set for 2200 ms and can be cleared earlier.
 */
import { useTemporaryState } from '@/lib/useTemporaryState';

const SHOWN_MS = 2200;

export function useViewOnlyHint() {
  const [shown, setShown] = useTemporaryState<true>();
  return { shown: shown !== null, show: () => setShown(true, SHOWN_MS), hide: () => setShown(null) };
}
