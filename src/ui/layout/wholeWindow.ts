import { createStore } from '@/lib/store';

const takers = createStore(0);

/** Hides the docked sidebar until the returned function is called. */
export function takeWholeWindow(): () => void {
  takers.set(takers.get() + 1);
  return () => takers.set(takers.get() - 1);
}

export const useWholeWindowTaken = () => takers.use((count) => count > 0);
