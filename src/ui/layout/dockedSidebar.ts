import { createStore } from '@/lib/store';

const hiderCount = createStore(0);

/** The sidebar that is always open in wide windows stays hidden until the returned function is called. */
export function hideDockedSidebar(): () => void {
  hiderCount.set(hiderCount.get() + 1);
  return () => hiderCount.set(hiderCount.get() - 1);
}

export const useSidebarHiddenByPage = () => hiderCount.use((count) => count > 0);
