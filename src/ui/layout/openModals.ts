import { createStore } from '@/lib/store';

/** The newest is last. Phones don't show the modals of a page that is covered by another one. */
const openModals = createStore<readonly { id: string; isCovered: boolean }[]>([]);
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
  openModals.set([...openModals.get().filter((other) => other.id !== id), { id, isCovered: false }]);
  finishClosing(id);
}

export const setModalCovered = (id: string, isCovered: boolean) =>
  openModals.set(openModals.get().map((modal) => (modal.id === id ? { id, isCovered } : modal)));

export function modalClosing(id: string) {
  closingModals.add(id);
  openModals.set(openModals.get().filter((other) => other.id !== id));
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

export const useIsTopModal = (id: string) =>
  openModals.use((modals) => modals.findLast(({ isCovered }) => !isCovered)?.id === id);
export const isModalOpen = () => openModals.get().length > 0;
export const useNoModalOpen = () => openModals.use((modals) => modals.every(({ isCovered }) => isCovered));
