import { saveUpdateDrafts } from '../carry-over/updateDrafts';
import { gate, type OpenPage } from '../gate/gateState';
import { keepPage } from '../gate/nextLaunch';

const EVERY_MS = 1000;
/** A stored page expires after some minutes, so a page that stays open is stored again. */
const AGAIN_MS = 60_000;

let timer: ReturnType<typeof setInterval> | undefined;

/** A delayed restart may still happen at any time, so the open page and the drafts are stored continually. */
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
