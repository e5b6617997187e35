import { clamp } from '@/lib/clamp';

const MAX_KEPT = 240;
export const BAR_STEP = 5;
export const BAR_WIDTH = 2;
const WAVE_HEIGHT = 28;
const LOUD_FROM = 0.2;
const STEP_MS = { first: 100, least: 40, most: 250 };

type WaveHistory = {
  /** The array that was added last. Adding the same array again has no effect. */
  readonly seen: readonly number[];
  /** Newest last. */
  readonly kept: readonly number[];
  readonly count: number;
  readonly at: number;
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
  const gap = clamp(now - at, STEP_MS.least, STEP_MS.most);
  return {
    seen: levels,
    kept: [...kept, levels.at(-1) ?? 0].slice(-MAX_KEPT),
    count: count + 1,
    at: now,
    step: at ? step + (gap - step) / 4 : step,
  };
}

type WaveBar = {
  /** Stays the same while the bar moves, so that it can be a key. */
  sample: number;
  left: number;
  top: number;
  height: number;
  loud: boolean;
  opacity: number;
};

const heightOf = (level: number) =>
  level < LOUD_FROM ? 2 : 4 + 2 * Math.round(((Math.min(1, level) - LOUD_FROM) / (1 - LOUD_FROM)) * 10);

function opacityOf(age: number, bars: number): number {
  if (age < 2) return age ? 0.75 : 0.5;
  return Math.min(1, (bars - age) / 5);
}

/** Positions are on a strip that moves left by `BAR_STEP` for each new level. */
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
