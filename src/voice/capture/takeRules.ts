/** The shortest take that counts. */
const MIN_VOICE_TAKE_MS = 400;

/** Stands in place of a file's address for a take that was too short. */
export const VOICE_TOO_SHORT = 'voice-too-short';

export const voiceTakeIsTooShort = (durationMs: number): boolean =>
  !Number.isFinite(durationMs) || durationMs < MIN_VOICE_TAKE_MS;

/** What was said goes behind what is written. */
export function withWords(draft: string, words: string): string {
  const written = draft.trim();
  return written ? `${written} ${words}` : words;
}

/** "starting" until the microphone is open, "transcribing" until the words are there. */
export type TakePhase = 'idle' | 'starting' | 'recording' | 'transcribing';
/** What becomes of the words. */
export type TakeRelease = 'text' | 'send';

const RAISED = 80;
const ZONE_CENTRE = 87;
const ZONE_HALF_WIDTH = 56;

export type VoiceRelease = 'cancel' | 'text';

/** What letting go means after the finger that holds the pad has moved up. */
export function voiceReleaseZone(finger: {
  startY: number;
  pageX: number;
  pageY: number;
  screenWidth: number;
}): VoiceRelease | null {
  const { startY, pageX, pageY, screenWidth } = finger;
  if (startY - pageY <= RAISED || screenWidth <= 0) return null;
  if (Math.abs(pageX - ZONE_CENTRE) <= ZONE_HALF_WIDTH) return 'cancel';
  if (Math.abs(pageX - (screenWidth - ZONE_CENTRE)) <= ZONE_HALF_WIDTH) return 'text';
  return null;
}
