import { createStore } from '@/lib/store';

const open = createStore<readonly string[]>([]);
/** Modals that are closing, but still on screen. */
const closing = new Set<string>();
let waitingSteps: (() => void)[] = [];

function settle(id: string) {
  closing.delete(id);
  if (closing.size) return;
  const steps = waitingSteps;
  waitingSteps = [];
  for (const step of steps) setTimeout(step, 0);
}

export function modalOpened(id: string) {
  open.set([...open.get().filter((other) => other !== id), id]);
  settle(id);
}

export function modalClosing(id: string) {
  closing.add(id);
  open.set(open.get().filter((other) => other !== id));
}

export function modalGone(id: string): boolean {
  if (!closing.has(id)) return false;
  settle(id);
  return true;
}

export function whenModalsAreGone(step: () => void) {
  setTimeout(() => {
    if (closing.size) waitingSteps.push(step);
    else step();
  }, 0);
}

export const useIsTopModal = (id: string) => open.use((ids) => ids.at(-1) === id);
export const isModalOpen = () => open.get().length > 0;
export const useNoModalOpen = () => open.use((ids) => ids.length === 0);
