import { startWave, waveBars, withNewLevel } from './waveHistory';

const waveOf = (levels: readonly number[], apartMs = 100) =>
  levels.reduce(
    (history, level, index) => withNewLevel(history, [level], 1000 + index * apartMs),
    startWave([0.9]),
  );

test.each([
  [0.19, 2],
  [0.2, 4],
  [0.6, 14],
  [1, 24],
  [3, 24],
])('a level of %p is %p high', (level, height) => {
  expect(waveBars(waveOf([level]), 100)[0]).toMatchObject({ height, top: (28 - height) / 2 });
});

test('bars fill the width, newest first, and end at the right edge once the strip has moved', () => {
  const bars = waveBars(waveOf([1, 0, 1]), 100);
  expect(bars).toHaveLength(22);
  expect(bars.slice(0, 4).map(({ sample, loud }) => [sample, loud])).toEqual([
    [2, true],
    [1, false],
    [0, true],
    [-1, false],
  ]);
  expect(bars[0]?.left).toBe(98 + 3 * 5);
  expect(bars.map(({ opacity }) => opacity)).toEqual([0.5, 0.75, ...Array(16).fill(1), 0.8, 0.6, 0.4, 0.2]);
  expect(waveBars(waveOf([1]), 0)).toEqual([]);
});

test('the speed of the wave follows the time between levels, within limits', () => {
  const first = waveOf([1]);
  expect(first.stepMs).toBe(100);
  expect(withNewLevel(first, [0], first.updatedAt + 10).stepMs).toBe(85);
  expect(withNewLevel(first, [0], first.updatedAt + 5000).stepMs).toBe(137.5);
  expect(withNewLevel(first, first.lastInput, first.updatedAt + 10)).toBe(first);
});

test('a long recording keeps the newest 240 levels', () => {
  const wave = waveOf(Array(300).fill(1));
  expect(wave.count).toBe(300);
  expect(waveBars(wave, 2000).filter(({ loud }) => loud)).toHaveLength(240);
});
