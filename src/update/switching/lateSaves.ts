import { saveUpdateDrafts } from '../carry-over/updateDrafts';
import { gate, type OpenPage } from '../gate/gateState';
import { storePageForNextRun } from '../gate/nextLaunch';

const CHECK_INTERVAL_MS = 1000;
/** A stored page expires after some minutes, so a page that stays open is stored again. */
const REPEAT_MS = 60_000;

let timer: ReturnType<typeof setInterval> | undefined;

/** A delayed restart may still happen at any time, so the open page and the drafts are stored continually. */
export function startLateSaves() {
  if (timer) return;
  let savedPage: OpenPage | null = null;
  let savedAt = 0;
  timer = setInterval(() => {
    const { page } = gate.get();
    if (page === savedPage && Date.now() - savedAt < REPEAT_MS) return;
    savedPage = page;
    savedAt = Date.now();
    void storePageForNextRun(page, 'lateRestart');
    void saveUpdateDrafts();
  }, CHECK_INTERVAL_MS);
}

export function stopLateSaves() {
  clearInterval(timer);
  timer = undefined;
}
