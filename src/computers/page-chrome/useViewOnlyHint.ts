import { useBriefly } from '@/lib/useBriefly';

const SHOWN_MS = 2200;

export function useViewOnlyHint() {
  const [shown, setShown] = useBriefly<true>();
  return { shown: shown !== null, show: () => setShown(true, SHOWN_MS), hide: () => setShown(null) };
}
