/*
 * Writes a module with the drawings of just those Lucide icons that the app names. The names come
 * from three lists, drawingOf reduces each published icon to its geometry, and the result replaces
 * the target in one go.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { EXTRA_LINE, IONICON_LINE, MCI_LINE } from '../src/ui/icons/lineIconNames';

/** Run after changing the names: npx tsx scripts/writeLineIcons.ts */
const TARGET = 'src/ui/icons/lineIconDrawings.ts';

/** Icons that the published set has renamed. */
const RENAMED: Record<string, string> = { 'circle-help': 'circle-question-mark' };

const source = dirname(require.resolve('lucide-static/package.json'));
const published: Record<string, [kind: string, attributes: Record<string, string>][]> = JSON.parse(
  readFileSync(join(source, 'icon-nodes.json'), 'utf8'),
);

/**
 * A choice is either a name or a list whose first entry is the name; the rest is not needed here.
 */
const wanted = [...Object.values(IONICON_LINE), ...Object.values(MCI_LINE), ...EXTRA_LINE].map((choice) =>
  typeof choice === 'string' ? choice : choice[0],
);

/** Only the geometry: colours and strokes are set when the icon is drawn. */
const NUMBERS = ['cx', 'cy', 'r', 'x', 'y', 'width', 'height', 'rx', 'ry', 'x1', 'y1', 'x2', 'y2'];
/**
 * These hold whole lists of coordinates, so they stay text while the single measures become
 * numbers.
 */
const TEXTS = ['d', 'points'];

function drawingOf(name: string) {
  // Only the lookup uses the new name. The module keeps the old one, so 'circle-help' still works
  // in the app.
  const shapes = published[RENAMED[name] ?? name];
  if (!shapes) throw new Error(`The icon set has no "${name}".`);
  return shapes.map(([kind, attributes]) => [
    kind,
    Object.fromEntries(
      Object.entries(attributes)
        .filter(([key]) => TEXTS.includes(key) || NUMBERS.includes(key))
        .map(([key, value]) => [key, NUMBERS.includes(key) ? Number(value) : value]),
    ),
  ]);
}

/**
 * Several names may choose the same icon, which must appear once as a key. Sorting keeps the
 * written file steady when the lists are reordered.
 */
const names = [...new Set(wanted)].sort();
const licence = readFileSync(join(source, 'LICENSE'), 'utf8').trim();

writeFileSync(
  TARGET,
  `/*
Written by scripts/writeLineIcons.ts from the Lucide icons:

${licence}
*/
import type { LineIconDrawing } from './lineIconShapes';

const drawings = {
${names.map((name) => `  ${JSON.stringify(name)}: ${JSON.stringify(drawingOf(name))},`).join('\n')}
} as const satisfies Record<string, LineIconDrawing>;

export type LineIconName = keyof typeof drawings;

export const LINE_ICONS: Readonly<Record<LineIconName, LineIconDrawing>> = drawings;
`,
);
console.log(`${names.length} icons`);
