import { LINE_ICONS, type LineIconName } from './lineIconDrawings';
import { knockoutBase, type LineIconDrawing, lineStrokeWidth } from './lineIconShapes';

test.each([
  [12, 3],
  [24, 1.5],
  [48, 0.75],
  [0.5, 36],
])('an icon of %f points has a stroke of %f grid units', (size, width) => {
  expect(lineStrokeWidth(size)).toBe(width);
});

const tick: LineIconDrawing = [['path', { d: 'M4 4h16' }]];
const disc: LineIconDrawing = [['circle', { cx: 12, cy: 12, r: 8 }]];
const dot: LineIconDrawing = [['circle', { cx: 12, cy: 12, r: 7.9 }]];

test.each([
  ['the first large shape', [...tick, ...disc, ...disc], 1],
  ['the first shape when none is large', [...tick, ...dot], 0],
])('the others are cut out of %s', (_, drawing, base) => {
  expect(knockoutBase(drawing)).toBe(base);
});

test.each<LineIconName>(['circle-check', 'circle-alert', 'circle-x', 'info', 'square-check', 'circle-plus'])(
  'in "%s" the sign is cut out of the disc, not the disc out of the sign',
  (name) => {
    expect(['circle', 'rect']).toContain(LINE_ICONS[name][knockoutBase(LINE_ICONS[name])]?.[0]);
  },
);
