import type { CallSound } from '@/platform/sound/callSoundTypes';
import { createLevelMeter, pcmDb } from '@/voice/capture/levelMeter';

/** 16,000 samples a second, two bytes each. */
const BYTES_PER_MS = 32;
const PIECE_BYTES = 100 * BYTES_PER_MS;

/** After a shorter pause, the assistant still counts as speaking. */
const PAUSE_MS = 250;

/** Plays the assistant's voice, and knows how loud the part is that can be heard now. */
export function createSpeechPlayer(sound: CallSound, clock = Date.now) {
  const meter = createLevelMeter();
  /** `endsAtMs`: where the piece ends in all sound received so far, in milliseconds. */
  let pieces: { endsAtMs: number; level: number }[] = [];
  let receivedMs = 0;
  let lastSoundAt = Number.NEGATIVE_INFINITY;

  return {
    play(pcm: Uint8Array) {
      for (let at = 0; at < pcm.length; at += PIECE_BYTES) {
        const piece = pcm.subarray(at, at + PIECE_BYTES);
        receivedMs += piece.length / BYTES_PER_MS;
        pieces.push({ endsAtMs: receivedMs, level: meter(pcmDb(piece)) });
      }
      sound.play(pcm);
    },
    stop() {
      pieces = [];
      lastSoundAt = Number.NEGATIVE_INFINITY;
      sound.clearQueue();
    },
    /** Null while the assistant is silent. */
    level(): number | null {
      const position = receivedMs - sound.queuedMs();
      pieces = pieces.filter(({ endsAtMs }) => endsAtMs > position);
      const [current] = pieces;
      if (current) lastSoundAt = clock();
      return current?.level ?? (clock() - lastSoundAt < PAUSE_MS ? 0 : null);
    },
  };
}
