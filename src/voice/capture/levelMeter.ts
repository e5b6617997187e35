import { clamp } from '@/lib/clamp';

const SILENCE_DB = -90;
const LOUDEST_SAMPLE = 2 ** 15;
const STEP_BYTES = 8;

/** Loudness of 16-bit samples in decibels. Reads every fourth sample, which is enough. */
export function pcmDb(pcm: Uint8Array): number {
  const view = new DataView(pcm.buffer, pcm.byteOffset, pcm.byteLength);
  let sum = 0;
  let count = 0;
  for (let at = 0; at + 1 < pcm.byteLength; at += STEP_BYTES) {
    sum += view.getInt16(at, true) ** 2;
    count += 1;
  }
  return sum === 0 ? SILENCE_DB : Math.max(SILENCE_DB, 10 * Math.log10(sum / count / LOUDEST_SAMPLE ** 2));
}

/** At or below this, the microphone delivers no sound at all. */
const NO_SOUND_DB = -85;
/** The first measurements are unreliable. */
const IGNORED_AT_START = 2;
/** The noise of the room, in decibels. The estimate rises slowly with each measurement and falls quickly. */
const NOISE = { start: -50, lowest: -72, highest: -38, rise: 0.05 };
const MARGIN_ABOVE_NOISE_DB = 6;
/** The distance from the noise to the loudest voice, in decibels. */
const VOICE_RANGE = { lowest: 20, highest: 40, fall: 0.1 };
/** Below 1, so that a quiet voice also moves the bars. */
const CURVE_EXPONENT = 0.7;

/** Turns decibels into a level from 0 to 1, and adapts to the noise of the room and the voice of the speaker. */
export function createLevelMeter(): (db: number) => number {
  let measured = 0;
  let noiseDb = NOISE.start;
  let rangeDb = VOICE_RANGE.lowest;
  return (db) => {
    if (!(db > NO_SOUND_DB)) return 0;
    measured += 1;
    if (measured <= IGNORED_AT_START) return 0;
    if (measured === IGNORED_AT_START + 1) noiseDb = clamp(db, NOISE.lowest, NOISE.start);
    else if (db < noiseDb) noiseDb = Math.max(NOISE.lowest, noiseDb + (db - noiseDb) / 2);
    else noiseDb = Math.min(NOISE.highest, noiseDb + NOISE.rise);

    const aboveNoiseDb = db - noiseDb - MARGIN_ABOVE_NOISE_DB;
    const nextRangeDb =
      aboveNoiseDb > rangeDb ? rangeDb + (aboveNoiseDb - rangeDb) / 2 : rangeDb - VOICE_RANGE.fall;
    rangeDb = clamp(nextRangeDb, VOICE_RANGE.lowest, VOICE_RANGE.highest);
    return aboveNoiseDb <= 0 ? 0 : Math.min(1, aboveNoiseDb / rangeDb) ** CURVE_EXPONENT;
  };
}

/** `RecLevelBars` draws one bar for each of the latest levels of a recording. */
const REC_BAR_COUNT = 22;

export const emptyRecLevels = (): readonly number[] => new Array<number>(REC_BAR_COUNT).fill(0);

export const pushRecLevel = (levels: readonly number[], level: number): readonly number[] => [
  ...levels.slice(1 - REC_BAR_COUNT),
  clamp(level, 0, 1),
];
