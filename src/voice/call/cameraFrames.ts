import { appState } from '@/platform/system/appState';

const LOOK_EVERY_MS = 250;
const FRAME_EVERY_MS = 1000;
/** When the user begins to speak, a new picture is taken unless the last one is younger than this. */
const FRESH_MS = 700;
const STUCK_AFTER_MS = 4000;
const FLIP_MS = 600;

export function grabFrames(take: () => Promise<string | null>, send: (jpeg: string) => void) {
  /** Number of the latest picture. Earlier ones that arrive late are dropped. */
  let newest = 0;
  let takingSince: number | null = null;
  let sentAt = Number.NEGATIVE_INFINITY;
  let pausedUntil = 0;
  let afterFlip: ReturnType<typeof setTimeout> | undefined;

  async function grab(minAgeMs: number) {
    const now = Date.now();
    const isBusy = takingSince !== null && now - takingSince < STUCK_AFTER_MS;
    if (isBusy || now < pausedUntil || now - sentAt < minAgeMs || appState.current() !== 'active') return;
    newest += 1;
    const mine = newest;
    takingSince = now;
    const jpeg = await take().catch(() => null);
    if (mine !== newest) return;
    takingSince = null;
    if (!jpeg) return;
    sentAt = Date.now();
    send(jpeg);
  }
  const forget = () => {
    newest += 1;
    takingSince = null;
    clearTimeout(afterFlip);
  };
  const timer = setInterval(() => void grab(FRAME_EVERY_MS), LOOK_EVERY_MS);
  void grab(0);

  return {
    hurry: () => void grab(FRESH_MS),
    flip() {
      forget();
      pausedUntil = Date.now() + FLIP_MS;
      afterFlip = setTimeout(() => void grab(0), FLIP_MS + 50);
    },
    stop() {
      forget();
      clearInterval(timer);
    },
  };
}
