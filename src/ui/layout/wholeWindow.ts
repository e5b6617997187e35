import { createStore } from '@/lib/store';

const takers = createStore(0);

/** A page takes the whole window: the sidebar makes room until the release is called. */
export function takeWholeWindow(): () => void {
  takers.set(takers.get() + 1);
  return () => takers.set(takers.get() - 1);
}

export const useWholeWindowTaken = () => takers.use((count) => count > 0);
