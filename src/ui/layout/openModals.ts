import { createStore } from '@/lib/store';

const openModals = createStore<readonly string[]>([]);
/** Modals that are closing, but still on screen. */
const closingModals = new Set<string>();
/** Run once no modal is closing any more. */
let waitingSteps: (() => void)[] = [];

function finishClosing(id: string) {
  closingModals.delete(id);
  if (closingModals.size) return;
  const steps = waitingSteps;
  waitingSteps = [];
  for (const step of steps) setTimeout(step, 0);
}

export function modalOpened(id: string) {
  openModals.set([...openModals.get().filter((other) => other !== id), id]);
  finishClosing(id);
}

export function modalClosing(id: string) {
  closingModals.add(id);
  openModals.set(openModals.get().filter((other) => other !== id));
}

/** Returns false if the modal had already gone, or was opened again. */
export function modalGone(id: string): boolean {
  if (!closingModals.has(id)) return false;
  finishClosing(id);
  return true;
}

export function whenModalsAreGone(step: () => void) {
  setTimeout(() => {
    if (closingModals.size) waitingSteps.push(step);
    else step();
  }, 0);
}

export const useIsTopModal = (id: string) => openModals.use((ids) => ids.at(-1) === id);
export const isModalOpen = () => openModals.get().length > 0;
export const useNoModalOpen = () => openModals.use((ids) => ids.length === 0);
