const MIN_VOICE_TAKE_MS = 400;

export const VOICE_TOO_SHORT = 'voice-too-short';

export const voiceTakeIsTooShort = (durationMs: number): boolean =>
  !Number.isFinite(durationMs) || durationMs < MIN_VOICE_TAKE_MS;

export function appendWords(draft: string, words: string): string {
  const written = draft.trim();
  return written ? `${written} ${words}` : words;
}

export type TakePhase = 'idle' | 'starting' | 'recording' | 'transcribing';
/** What happens to the words: `text` inserts them into the composer, `send` sends them. */
export type TakeRelease = 'text' | 'send';

/** In points: how far up the finger must be, and where the two targets lie, counted from the screen's edges. */
const MIN_RAISE = 80;
const ZONE_CENTRE = 87;
const ZONE_HALF_WIDTH = 56;

/** Where the finger is lifted after holding to talk. */
export type ReleaseZone = 'cancel' | 'text';

/** Lifting the finger far up on the left cancels, on the right it inserts the text. */
export function voiceReleaseZone(finger: {
  startY: number;
  pageX: number;
  pageY: number;
  screenWidth: number;
}): ReleaseZone | null {
  const { startY, pageX, pageY, screenWidth } = finger;
  if (startY - pageY <= MIN_RAISE || screenWidth <= 0) return null;
  if (Math.abs(pageX - ZONE_CENTRE) <= ZONE_HALF_WIDTH) return 'cancel';
  if (Math.abs(pageX - (screenWidth - ZONE_CENTRE)) <= ZONE_HALF_WIDTH) return 'text';
  return null;
}
