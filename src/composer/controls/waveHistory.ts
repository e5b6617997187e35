import { within } from '@/lib/within';

const MAX_KEPT = 240;
/** From the left edge of one bar to that of the next. */
export const BAR_STEP = 5;
export const BAR_WIDTH = 2;
const WAVE_HEIGHT = 28;
const LOUD_FROM = 0.2;
const STEP_MS = { first: 100, least: 40, most: 250 };

/** The levels that a wave has shown since it stands there. */
export type WaveHistory = {
  /** The list that was taken in last: the same again brings no new level. */
  readonly seen: readonly number[];
  /** Newest last. */
  readonly kept: readonly number[];
  readonly count: number;
  /** When the last level came; 0 before the first. */
  readonly at: number;
  /** How far apart levels come, smoothed. In milliseconds. */
  readonly step: number;
};

export const startWave = (levels: readonly number[]): WaveHistory => ({
  seen: levels,
  kept: [],
  count: 0,
  at: 0,
  step: STEP_MS.first,
});

export function withLevels(history: WaveHistory, levels: readonly number[], now: number): WaveHistory {
  if (levels === history.seen) return history;
  const { kept, count, at, step } = history;
  const gap = within(now - at, STEP_MS.least, STEP_MS.most);
  return {
    seen: levels,
    kept: [...kept, levels.at(-1) ?? 0].slice(-MAX_KEPT),
    count: count + 1,
    at: now,
    step: at ? step + (gap - step) / 4 : step,
  };
}

export type WaveBar = {
  /** The number of its level: a bar keeps it while it moves. */
  sample: number;
  left: number;
  top: number;
  height: number;
  loud: boolean;
  opacity: number;
};

const heightOf = (level: number) =>
  level < LOUD_FROM ? 2 : 4 + 2 * Math.round(((Math.min(1, level) - LOUD_FROM) / (1 - LOUD_FROM)) * 10);

/** The newest fade in, the oldest fade out. */
function opacityOf(age: number, bars: number): number {
  if (age < 2) return age ? 0.75 : 0.5;
  return Math.min(1, (bars - age) / 5);
}

/** On a strip that is shifted to the left by one step for every level so far. */
export function waveBars({ kept, count }: WaveHistory, width: number): WaveBar[] {
  if (!width) return [];
  const bars = Math.ceil(width / BAR_STEP) + 2;
  return Array.from({ length: bars }, (_, age) => {
    const sample = count - 1 - age;
    const level = sample < 0 ? 0 : (kept.at(-1 - age) ?? 0);
    const height = heightOf(level);
    return {
      sample,
      left: width - BAR_WIDTH + (sample + 1) * BAR_STEP,
      top: (WAVE_HEIGHT - height) / 2,
      height,
      loud: level >= LOUD_FROM,
      opacity: opacityOf(age, bars),
    };
  });
}
