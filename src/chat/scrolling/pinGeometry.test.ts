import {
  pinBlankSpace,
  pinExtraAfterResize,
  pinPlannedViewport,
  pinScrollOffset,
  steerContextMargin,
} from './pinGeometry';

test.each([
  ['offset of a short row', pinScrollOffset(100, 50, 12, 800), 88],
  ['offset of a tall row, whose end stays visible', pinScrollOffset(100, 600, 12, 800), 340],
  ["offset that would hide only half of the row's time", pinScrollOffset(100, 390, 12, 800), 88],
  ['offset of the first row', pinScrollOffset(5, 20, 12, 800), 0],
  ['space below a short reply', pinBlankSpace(340, 800, 900, 24), 216],
  ['no space below a long one', pinBlankSpace(100, 800, 1500, 24), 0],
  ['planned height of a view without a keyboard', pinPlannedViewport(500, 0), 500],
  ['planned height of a view above a keyboard', pinPlannedViewport(500, 780), 844],
  ['planned height of a view that is taller already', pinPlannedViewport(900, 780), 900],
  ['scroll of a shrinking view', pinExtraAfterResize(0, 300, 340, 1200, 500, 24), 300],
  ['scroll of a growing view', pinExtraAfterResize(0, -300, 340, 1200, 500, 24), 0],
  ['scroll of a shrinking view at the end', pinExtraAfterResize(100, 300, 340, 1000, 500, 24), 184],
  ['space above a steered message in a tall view', steerContextMargin(800), 128],
  ['space above a steered message in a low view', steerContextMargin(300), 66],
  ['space above a steered message in a tiny view', steerContextMargin(40), 12],
])('%s', (_, value, expected) => expect(value).toBe(expected));
