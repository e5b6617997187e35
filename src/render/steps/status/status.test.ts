/*
 * Checks the keyframes of three dots by sampling them at fractions of the loop.
 */
import { DOT_PATHS } from './dotKeyframes';

test('the thinking dots move between their positions', () => {
  const placesAt = (wanted: number) =>
    DOT_PATHS.map(({ times, x, y }) => {
      // Takes the first keyframe at or after `wanted`, without interpolating; 1e-9 absorbs
      // rounding in the times.
      const next = times.findIndex((time) => time >= wanted - 1e-9);
      return [x[next], y[next]].map((corner = 0) => Math.round((corner + 1.75) * 100) / 100);
    });
  expect(placesAt(0)).toEqual([
    [5, 8],
    [12, 8],
    [19, 8],
  ]);
  expect(placesAt(0.25)).toEqual([
    [8.5, 11.5],
    [12, 4.5],
    [15.5, 11.5],
  ]);
  expect(placesAt(0.2)).toEqual([
    [6.75, 9.75],
    [12, 6.25],
    [17.25, 9.75],
  ]);
  // Equal ends let the loop restart without a jump.
  expect(placesAt(1)).toEqual(placesAt(0));
  for (const { times } of DOT_PATHS) expect(times).toEqual([...times].sort((a, b) => a - b));
});
