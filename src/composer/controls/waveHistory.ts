import { clamp } from '@/lib/clamp';

const MAX_LEVELS = 240;
export const BAR_STEP = 5;
export const BAR_WIDTH = 2;
const WAVE_HEIGHT = 28;
const LOUD_FROM = 0.2;
const STEP_MS = { first: 100, min: 40, max: 250 };

type WaveHistory = {
  /** The array that was added last. Adding the same array again has no effect. */
  readonly lastInput: readonly number[];
  /** Newest last. */
  readonly levels: readonly number[];
  /** How many levels there have been, including those that are no longer in `levels`. */
  readonly count: number;
  /** When the last level was added; 0 before the first. */
  readonly updatedAt: number;
  /** The average time between two levels. */
  readonly stepMs: number;
};

export const startWave = (levels: readonly number[]): WaveHistory => ({
  lastInput: levels,
  levels: [],
  count: 0,
  updatedAt: 0,
  stepMs: STEP_MS.first,
});

/** Adds the last level of `input`. */
export function withNewLevel(history: WaveHistory, input: readonly number[], now: number): WaveHistory {
  if (input === history.lastInput) return history;
  const { levels, count, updatedAt, stepMs } = history;
  const gapMs = clamp(now - updatedAt, STEP_MS.min, STEP_MS.max);
  return {
    lastInput: input,
    levels: [...levels, input.at(-1) ?? 0].slice(-MAX_LEVELS),
    count: count + 1,
    updatedAt: now,
    stepMs: updatedAt ? stepMs + (gapMs - stepMs) / 4 : stepMs,
  };
}

type WaveBar = {
  /** The number of the level. It stays the same while the bar moves, so that it can be a key. */
  sample: number;
  left: number;
  top: number;
  height: number;
  loud: boolean;
  opacity: number;
};

/** 2 for silence, otherwise an even number from 4 to 24. */
const heightOf = (level: number) =>
  level < LOUD_FROM ? 2 : 4 + 2 * Math.round(((Math.min(1, level) - LOUD_FROM) / (1 - LOUD_FROM)) * 10);

/** Bars fade in at the right and fade out at the left. `age` is 0 for the newest bar. */
function opacityOf(age: number, bars: number): number {
  if (age < 2) return age ? 0.75 : 0.5;
  return Math.min(1, (bars - age) / 5);
}

/** Positions are on a strip that moves left by `BAR_STEP` for each new level. */
export function waveBars({ levels, count }: WaveHistory, width: number): WaveBar[] {
  if (!width) return [];
  const bars = Math.ceil(width / BAR_STEP) + 2;
  return Array.from({ length: bars }, (_, age) => {
    const sample = count - 1 - age;
    const level = sample < 0 ? 0 : (levels.at(-1 - age) ?? 0);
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
