import {
  pinBlankSpace,
  pinExtraAfterResize,
  pinPlannedViewport,
  pinScrollOffset,
  steerContextMargin,
} from './pinGeometry';

test.each([
  ['a row near the top', pinScrollOffset(100, 50, 12, 800), 88],
  ['a tall row with its end in sight', pinScrollOffset(100, 600, 12, 800), 340],
  ['a tall row with its time, rather than a part of it', pinScrollOffset(100, 390, 12, 800), 88],
  ['the first row', pinScrollOffset(5, 20, 12, 800), 0],
  ['space below a short reply', pinBlankSpace(340, 800, 900, 24), 216],
  ['no space below a long one', pinBlankSpace(100, 800, 1500, 24), 0],
  ['a view without plan', pinPlannedViewport(500, 0), 500],
  ['a view that grows soon', pinPlannedViewport(500, 780), 844],
  ['a view that has grown', pinPlannedViewport(900, 780), 900],
  ['a shrinking view', pinExtraAfterResize(0, 300, 340, 1200, 500, 24), 300],
  ['a growing view', pinExtraAfterResize(0, -300, 340, 1200, 500, 24), 0],
  ['a shrinking view at the end', pinExtraAfterResize(100, 300, 340, 1000, 500, 24), 184],
  ['context in a tall view', steerContextMargin(800), 128],
  ['context in a low view', steerContextMargin(300), 66],
  ['context in a tiny view', steerContextMargin(40), 12],
])('%s', (_, value, expected) => expect(value).toBe(expected));
