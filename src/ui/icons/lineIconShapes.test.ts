import sharp from 'sharp';
import { LINE_ICONS, type LineIconName } from './lineIconDrawings';
import { knockoutBase, type LineIconDrawing, lineStrokeWidth, outlineOf } from './lineIconShapes';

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
])('the other shapes are cut out of %s', (_, drawing, base) => {
  expect(knockoutBase(drawing)).toBe(base);
});

test.each<LineIconName>(['circle-check', 'circle-alert', 'circle-x', 'info', 'square-check', 'circle-plus'])(
  'in "%s" the sign is cut out of the disc, not the disc out of the sign',
  (name) => {
    expect(['circle', 'rect']).toContain(LINE_ICONS[name][knockoutBase(LINE_ICONS[name])]?.[0]);
  },
);

const pixels = (shapes: string) =>
  sharp(
    Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" fill="none" stroke="#000" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round">${shapes}</svg>`,
    ),
  )
    .extractChannel('alpha')
    .raw()
    .toBuffer();

test('every icon has the same outline when drawn as one path', async () => {
  const others: string[] = [];
  for (const [name, drawing] of Object.entries(LINE_ICONS)) {
    const shapes = drawing.map(([kind, geometry]) => {
      const attributes = Object.entries(geometry).map(([key, value]) => `${key}="${value}"`);
      return `<${kind} ${attributes.join(' ')}/>`;
    });
    const [apart, together] = await Promise.all([
      pixels(shapes.join('')),
      pixels(`<path d="${outlineOf(drawing)}"/>`),
    ]);
    // Antialiasing differs a little where two lines meet.
    const change = apart.reduce(
      (most, value, at) => Math.max(most, Math.abs(value - (together[at] ?? 0))),
      0,
    );
    if (change > 64) others.push(`${name} ${change}`);
  }
  expect(others).toEqual([]);
});
