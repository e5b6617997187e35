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

const DEAF_BELOW_DB = -85;
const WARM_UP = 2;
const FLOOR = { start: -50, lowest: -72, highest: -38, rise: 0.05 };
const MARGIN_DB = 6;
const RANGE = { lowest: 20, highest: 40, fall: 0.1 };
const CURVE = 0.7;

/** Turns decibels into a level from 0 to 1, and adapts to the noise of the room and the voice of the speaker. */
export function createLevelMeter(): (db: number) => number {
  let counted = 0;
  let floor = FLOOR.start;
  let range = RANGE.lowest;
  return (db) => {
    if (!(db > DEAF_BELOW_DB)) return 0;
    counted += 1;
    if (counted <= WARM_UP) return 0;
    if (counted === WARM_UP + 1) floor = clamp(db, FLOOR.lowest, FLOOR.start);
    else if (db < floor) floor = Math.max(FLOOR.lowest, floor + (db - floor) / 2);
    else floor = Math.min(FLOOR.highest, floor + FLOOR.rise);

    const signal = db - floor - MARGIN_DB;
    const wider = signal > range ? range + (signal - range) / 2 : range - RANGE.fall;
    range = clamp(wider, RANGE.lowest, RANGE.highest);
    return signal <= 0 ? 0 : Math.min(1, signal / range) ** CURVE;
  };
}

const REC_BAR_COUNT = 22;

export const emptyRecLevels = (): readonly number[] => new Array<number>(REC_BAR_COUNT).fill(0);

export const pushRecLevel = (levels: readonly number[], level: number): readonly number[] => [
  ...levels.slice(1 - REC_BAR_COUNT),
  clamp(level, 0, 1),
];
