import { saveUpdateDrafts } from '../carry-over/updateDrafts';
import { gate, type OpenPage } from '../gate/gateState';
import { keepPage } from '../gate/nextLaunch';

const EVERY_MS = 1000;
/** The page is worth nothing after some minutes: one that stays open is saved again. */
const AGAIN_MS = 60_000;

let timer: ReturnType<typeof setInterval> | undefined;

/** The restart may still come at any moment: the open page is kept for it from now on. */
export function startLateSaves() {
  if (timer) return;
  let saved: OpenPage | null = null;
  let savedAt = 0;
  timer = setInterval(() => {
    const { page } = gate.get();
    if (page === saved && Date.now() - savedAt < AGAIN_MS) return;
    saved = page;
    savedAt = Date.now();
    void keepPage(page, 'lateRestart');
    void saveUpdateDrafts();
  }, EVERY_MS);
}

export function stopLateSaves() {
  clearInterval(timer);
  timer = undefined;
}
