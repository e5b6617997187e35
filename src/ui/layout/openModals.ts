import { createStore } from '@/lib/store';

/** Modals on the screen, the topmost last. */
const open = createStore<readonly string[]>([]);
/** Modals that were hidden and still stand on the screen for a moment. */
const closing = new Set<string>();
let waiting: (() => void)[] = [];

function settle(id: string) {
  closing.delete(id);
  if (closing.size) return;
  const steps = waiting;
  waiting = [];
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

/** False when the modal was told gone before, or opened again. */
export function modalGone(id: string): boolean {
  if (!closing.has(id)) return false;
  settle(id);
  return true;
}

/** Runs a step once no modal is on its way out, never in the same turn. */
export function whenModalsAreGone(step: () => void) {
  setTimeout(() => {
    if (closing.size) waiting.push(step);
    else step();
  }, 0);
}

/** Whether a modal lies above all others: notices are drawn in it, or in the page when there is none. */
export const useIsTopModal = (id: string) => open.use((ids) => ids.at(-1) === id);
export const isModalOpen = () => open.get().length > 0;
export const useNoModalOpen = () => open.use((ids) => ids.length === 0);
