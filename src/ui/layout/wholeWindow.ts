import { createStore } from '@/lib/store';

const takerCount = createStore(0);

/** Hides the docked sidebar until the returned function is called. */
export function takeWholeWindow(): () => void {
  takerCount.set(takerCount.get() + 1);
  return () => takerCount.set(takerCount.get() - 1);
}

export const useWholeWindowTaken = () => takerCount.use((count) => count > 0);
