import { doubleTapped, dragged, isZoomed, maxSharpScale, NOT_ZOOMED, pinched } from './zoomTransform';

const SIZE = { width: 400, height: 800 };
const CENTRE = { x: 200, y: 400 };

test.each([
  ['smaller than the page', 0.3, 1],
  ['too large', 9, 4],
  ['in between', 2, 2],
])('a pinch is limited: %s', (_, factor, scale) => {
  expect(pinched(NOT_ZOOMED, CENTRE, CENTRE, factor, SIZE)).toEqual({ scale, x: 0, y: 0 });
});

test('the part under the fingers stays there during a pinch', () => {
  const from = { x: 250, y: 300 };
  const to = { x: 240, y: 330 };
  const start = { scale: 2, x: 30, y: -20 };
  const { scale, x, y } = pinched(start, from, to, 1.5, SIZE);
  const pictureAt = (point: number, centre: number, offset: number, zoom: number) =>
    (point - centre - offset) / zoom;
  expect(scale).toBe(3);
  expect(pictureAt(to.x, 200, x, 3)).toBeCloseTo(pictureAt(from.x, 200, 30, 2));
  expect(pictureAt(to.y, 400, y, 3)).toBeCloseTo(pictureAt(from.y, 400, -20, 2));
});

test('a double tap zooms in around the finger, and the next one zooms out', () => {
  const corner = doubleTapped(NOT_ZOOMED, { x: 0, y: 0 }, SIZE);
  expect(corner).toEqual({ scale: 2.5, x: 300, y: 600 });
  expect(doubleTapped(corner, CENTRE, SIZE)).toEqual(NOT_ZOOMED);
});

test('only a zoomed picture can be dragged, up to its edges', () => {
  const far = { x: 5000, y: -5000 };
  expect(dragged({ scale: 1.04, x: 0, y: 0 }, far, SIZE)).toEqual({ scale: 1.04, x: 0, y: 0 });
  expect(dragged({ scale: 2, x: 0, y: 0 }, far, SIZE)).toEqual({ scale: 2, x: 200, y: -400 });
  expect([1.05, 1.06].map((scale) => isZoomed({ scale, x: 0, y: 0 }))).toEqual([false, true]);
});

test.each([
  ['small phone', 720, 1600],
  ['phone', 1080, 2340],
  ['sharp phone', 1440, 3200],
  ['tablet', 2960, 1848],
])('on a %s, a zoomed picture is sharper but not too large for Android to draw', (_, width, height) => {
  const detail = maxSharpScale({ width, height });
  expect(detail).toBeGreaterThan(2);
  expect(width * detail * height * detail * 4).toBeLessThanOrEqual(100 * 1024 * 1024);
});
