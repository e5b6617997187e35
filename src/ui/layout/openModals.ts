import { createStore } from '@/lib/store';

/** Modals on the screen, the topmost last. */
const open = createStore<readonly string[]>([]);
/** Modals that were hidden and still stand on the screen for a moment. */
const closing = new Set<string>();
/** How often a modal has come, was hidden or has left the screen. */
const sightings = createStore(0);
let waiting: (() => void)[] = [];
let uncoveredAt = 0;

/** When what lies below a modal, or another layer, came into sight last. */
export const lastUncovered = () => uncoveredAt;
export function noteUncovered() {
  uncoveredAt = Date.now();
}

const noteSighting = () => sightings.set(sightings.get() + 1);

function settle(id: string) {
  noteSighting();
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
  noteUncovered();
  open.set(open.get().filter((other) => other !== id));
  noteSighting();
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
/** Another number whenever something may have come into sight. Views that don't need it aren't drawn for it. */
export const useSightings = (isNeeded: boolean) => sightings.use((count) => (isNeeded ? count : 0));
export const isModalOpen = () => open.get().length > 0;
export const useNoModalOpen = () => open.use((ids) => ids.length === 0);
