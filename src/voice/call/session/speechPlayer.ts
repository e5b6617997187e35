import type { CallSound } from '@/platform/sound/callSoundTypes';
import { createLevelMeter, pcmDb } from '@/voice/capture/levelMeter';

const BYTES_PER_MS = 32;
const STEP_BYTES = 100 * BYTES_PER_MS;

const GAP_MS = 250;

export function createSpeechPlayer(sound: CallSound, clock = Date.now) {
  const meter = createLevelMeter();
  /** `until`: where the piece ends in all sound played so far, in milliseconds. */
  let steps: { until: number; level: number }[] = [];
  let playedMs = 0;
  let heardAt = Number.NEGATIVE_INFINITY;

  return {
    play(pcm: Uint8Array) {
      for (let at = 0; at < pcm.length; at += STEP_BYTES) {
        const step = pcm.subarray(at, at + STEP_BYTES);
        playedMs += step.length / BYTES_PER_MS;
        steps.push({ until: playedMs, level: meter(pcmDb(step)) });
      }
      sound.play(pcm);
    },
    hush() {
      steps = [];
      heardAt = Number.NEGATIVE_INFINITY;
      sound.clearQueue();
    },
    /** Null while the assistant is silent. */
    level(): number | null {
      const position = playedMs - sound.queuedMs();
      steps = steps.filter(({ until }) => until > position);
      const [step] = steps;
      if (step) heardAt = clock();
      return step?.level ?? (clock() - heardAt < GAP_MS ? 0 : null);
    },
  };
}
