import { appState } from '@/platform/system/appState';

const LOOK_EVERY_MS = 250;
const FRAME_EVERY_MS = 1000;
/** The assistant should see what the user begins to speak of. */
const FRESH_MS = 700;
/** Another one is tried beside a picture that takes longer. */
const STUCK_AFTER_MS = 4000;
/** Cameras need a moment after they were changed. */
const FLIP_MS = 600;

/** Takes pictures again and again, one at a time. `take` gives null, or fails, when there is none. */
export function grabFrames(take: () => Promise<string | null>, send: (jpeg: string) => void) {
  /** Pictures with a lower number are no longer wanted. */
  let newest = 0;
  let takingSince: number | null = null;
  let sentAt = Number.NEGATIVE_INFINITY;
  let pausedUntil = 0;
  let afterFlip: ReturnType<typeof setTimeout> | undefined;

  async function grab(unlessYounger: number) {
    const now = Date.now();
    const isBusy = takingSince !== null && now - takingSince < STUCK_AFTER_MS;
    if (isBusy || now < pausedUntil || now - sentAt < unlessYounger || appState.current() !== 'active')
      return;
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
    /** The user speaks. */
    hurry: () => void grab(FRESH_MS),
    /** Another camera takes over. */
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
