import { useBriefly } from '@/lib/useBriefly';

const SHOWN_MS = 2200;

/** Tells somebody who touches a screen that they only watch. */
export function useViewOnlyHint() {
  const [shown, setShown] = useBriefly<true>();
  return { shown: shown !== null, show: () => setShown(true, SHOWN_MS), hide: () => setShown(null) };
}
