import { appState } from '@/platform/system/appState';

const CHECK_MS = 250;
const FRAME_INTERVAL_MS = 1000;
/** When the user begins to speak, a new picture is taken unless the last one is younger than this. */
const RECENT_MS = 700;
/** A picture that takes longer than this is given up. */
const STUCK_MS = 4000;
/** How long the phone needs to change to its other camera. */
const FLIP_MS = 600;

/** Sends a camera picture every second, and at once when the user begins to speak (`takeSoon`). */
export function grabFrames(takePicture: () => Promise<string | null>, send: (jpeg: string) => void) {
  /** Number of the latest picture. Earlier ones that arrive late are dropped. */
  let latestFrame = 0;
  let startedAt: number | null = null;
  let sentAt = Number.NEGATIVE_INFINITY;
  let pausedUntil = 0;
  let flipTimer: ReturnType<typeof setTimeout> | undefined;

  async function grab(minAgeMs: number) {
    const now = Date.now();
    const isBusy = startedAt !== null && now - startedAt < STUCK_MS;
    if (isBusy || now < pausedUntil || now - sentAt < minAgeMs || appState.current() !== 'active') return;
    latestFrame += 1;
    const frame = latestFrame;
    startedAt = now;
    const jpeg = await takePicture().catch(() => null);
    if (frame !== latestFrame) return;
    startedAt = null;
    if (!jpeg) return;
    sentAt = Date.now();
    send(jpeg);
  }
  const cancelFrame = () => {
    latestFrame += 1;
    startedAt = null;
    clearTimeout(flipTimer);
  };
  const timer = setInterval(() => void grab(FRAME_INTERVAL_MS), CHECK_MS);
  void grab(0);

  return {
    takeSoon: () => void grab(RECENT_MS),
    flip() {
      cancelFrame();
      pausedUntil = Date.now() + FLIP_MS;
      flipTimer = setTimeout(() => void grab(0), FLIP_MS + 50);
    },
    stop() {
      cancelFrame();
      clearInterval(timer);
    },
  };
}
