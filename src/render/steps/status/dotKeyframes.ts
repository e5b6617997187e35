type Point = readonly [x: number, y: number];

export const DOT_SIZE = 3.5;

/** Four positions for each of the three dots. A dot rests at each before it moves on. */
const STOPS: readonly (readonly Point[])[] = [
  [
    [5, 8],
    [8.5, 11.5],
    [12, 8],
    [15.5, 4.5],
  ],
  [
    [12, 8],
    [12, 4.5],
    [19, 8],
    [12, 11.5],
  ],
  [
    [19, 8],
    [15.5, 11.5],
    [5, 8],
    [8.5, 4.5],
  ],
];
const REST_TIME = 0.15;
const MOVE_TIME = 0.1;
const SAMPLES = 6;

const easeInOut = (u: number) => (u < 0.5 ? 4 * u ** 3 : 1 - (2 - 2 * u) ** 3 / 2);

/** Keyframes of a dot's top left corner, for linear interpolation. `time` runs from 0 to 1. */
function pathOf(stops: readonly Point[]) {
  const path: { time: number; x: number; y: number }[] = [];
  const add = (time: number, [x, y]: Point) => path.push({ time, x: x - DOT_SIZE / 2, y: y - DOT_SIZE / 2 });

  stops.forEach((from, index) => {
    const to = stops[(index + 1) % stops.length] ?? from;
    const start = index * (REST_TIME + MOVE_TIME);
    add(start, from);
    for (let sample = 0; sample < SAMPLES; sample += 1) {
      const progress = easeInOut(sample / SAMPLES);
      const position: Point = [
        from[0] + (to[0] - from[0]) * progress,
        from[1] + (to[1] - from[1]) * progress,
      ];
      add(start + REST_TIME + (MOVE_TIME * sample) / SAMPLES, position);
    }
  });
  if (stops[0]) add(1, stops[0]);
  return {
    times: path.map(({ time }) => time),
    x: path.map(({ x }) => x),
    y: path.map(({ y }) => y),
  };
}

export const DOT_PATHS = STOPS.map(pathOf);
