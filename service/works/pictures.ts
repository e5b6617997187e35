/*
 * Draws icons and preview pictures for works as SVG and turns them into PNG with sharp. Colour and
 * the presence of an icon follow from the id alone, so nothing about them has to be stored.
 */
import sharp from 'sharp';
import { panel, words } from '../computers/live/drawDesktop';

const COLOURS = ['#8b4a5e', '#4a6f8b', '#5e8b4a', '#8b704a'] as const;

/**
 * Adds up character codes: 'ab' gives 97 + 98 = 195. That is odd, so it has an icon, and 195 % 4 =
 * 3 picks the last colour.
 */
const numberOf = (id: string) => [...id].reduce((sum, letter) => sum + letter.charCodeAt(0), 0);
const colourOf = (id: string) => COLOURS[numberOf(id) % COLOURS.length] ?? COLOURS[0];

/** Half of the works have an icon. */
export const iconOf = (id: string) =>
  numberOf(id) % 2 ? { icon_url: `/api/works/icon/${id}`, icon_bg: colourOf(id) } : {};

const ICON = 192;
const PREVIEW = { width: 480, height: 1056 };

/**
 * Keyed by the whole SVG text, so a changed title gives a new picture. It holds promises, so
 * requests that arrive during a drawing share it.
 */
const drawn = new Map<string, Promise<Buffer>>();

/** Draws each picture once: the app reads many of them at every start. */
function asPng({ width, height }: { width: number; height: number }, drawing: string) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${drawing}</svg>`;
  const picture = drawn.get(svg) ?? sharp(Buffer.from(svg)).png().toBuffer();
  drawn.set(svg, picture);
  return picture;
}

export const drawIcon = (id: string) =>
  asPng(
    { width: ICON, height: ICON },
    `<rect width="${ICON}" height="${ICON}" fill="${colourOf(id)}"/>
     <circle cx="96" cy="84" r="34" fill="#ffffff"/>
     <path d="M40 140 q28 -24 56 0 t56 0" fill="none" stroke="#ffffff" stroke-width="10"/>`,
  );

/** Taller than any place that shows it. */
export const drawPreview = (id: string, title: string) => {
  // Widths repeat as 416, 356 and 296. The ninth bar ends at 992, within the height of 1056.
  const lines = Array.from({ length: 9 }, (_, line) =>
    panel({ x: 32, y: 250 + line * 86, width: 416 - (line % 3) * 60, height: 54 }, '#eef1f4'),
  );
  const head = `<rect width="480" height="200" fill="${colourOf(id)}"/>`;
  const ground = '<rect width="480" height="1056" fill="#ffffff"/>';
  return asPng(
    PREVIEW,
    ground + head + words(32, 118, title, { size: 40, fill: '#ffffff' }) + lines.join(''),
  );
};
