/*
 * Turns the state of a simulated desktop into a JPEG. Small helpers return pieces of SVG as
 * strings, drawDesktop joins them in painting order, and sharp renders the result. Nothing here
 * changes the state. Positions are fixed points of a picture 1280 wide; the size passed in sets
 * only the canvas and the background.
 */
import sharp from 'sharp';
import type { Size } from '../../core/geometry';
import { BOX_SIDE, BUTTON, type DesktopState, FIELD, LIST, ROW_HEIGHT, TRACK } from './desktopLayout';

const MOST_LETTERS = 34;

export const plain = (text: string) =>
  text
    .replace(/[\p{Cc}\ufffe\uffff\u200e\u200f\u202a-\u202e\u2066-\u2069]/gu, ' ')
    .replace(/&/g, '&amp;')
    .replace(/</g, '&lt;')
    .replace(/>/g, '&gt;');

type Look = { size?: number; fill?: string; anchor?: 'start' | 'middle' };

export const words = (
  x: number,
  y: number,
  text: string,
  { size = 24, fill = '#33475b', anchor }: Look = {},
) =>
  `<text x="${x}" y="${y}" font-family="sans-serif" font-size="${size}" fill="${fill}"${anchor ? ` text-anchor="${anchor}"` : ''}>${plain(text)}</text>`;

/**
 * The last argument goes into the tag unescaped and must be ready-made attributes.
 */
export const panel = (
  area: { x: number; y: number; width: number; height: number },
  fill: string,
  more = '',
) =>
  `<rect x="${area.x}" y="${area.y}" width="${area.width}" height="${area.height}" rx="10" fill="${fill}" ${more}/>`;

export const asJpeg = (drawing: string, { width, height }: Size): Promise<Buffer> =>
  sharp(
    Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${drawing}</svg>`,
    ),
  )
    .jpeg({ quality: 72 })
    .toBuffer();

/**
 * Draws only the ten rows that fit. With firstRow at 50 these are Berth 51 to Berth 60.
 */
function drawList({ firstRow: top }: DesktopState): string {
  const rows = Array.from({ length: Math.floor(LIST.height / ROW_HEIGHT) }, (_, place) => {
    const y = LIST.y + place * ROW_HEIGHT;
    const line = `<rect x="${LIST.x}" y="${y + ROW_HEIGHT - 1}" width="${LIST.width}" height="1" fill="#d3dde8"/>`;
    return words(LIST.x + 20, y + 34, `Berth ${top + place + 1}`, { size: 22 }) + line;
  });
  return panel(LIST, '#fff') + rows.join('');
}

/**
 * The three entries have their baselines 36, 76 and 116 below the top, within the height of 134.
 */
function drawMenu({ menu }: DesktopState): string {
  if (!menu) return '';
  const entries = ['Copy', 'Paste', 'Rename'].map((entry, place) =>
    words(menu.x + 18, menu.y + 36 + place * 40, entry, { size: 20 }),
  );
  return panel({ ...menu, width: 180, height: 134 }, '#fff', 'stroke="#9fb3c8"') + entries.join('');
}

export function drawDesktop(state: DesktopState, size: Size): Promise<Buffer> {
  const { text, lines, hasFocus, clicks, box, pointer, isHeld } = state;
  // Shows the end of a long text, where the cursor stands. Spreading cuts by code point, so no
  // surrogate pair is split.
  const letters = [...text].slice(-MOST_LETTERS).join('');
  const edge = `stroke="${hasFocus ? '#2f6db5' : '#9fb3c8'}" stroke-width="${hasFocus ? 4 : 2}"`;
  const arrow = `M${pointer.x} ${pointer.y}l0 28 7 -6 5 11 6 -3 -5 -10 9 -1z`;
  // Later pieces cover earlier ones: the box lies on its track, the menu over the list, and the
  // pointer on top of everything.
  return asJpeg(
    [
      `<rect width="${size.width}" height="${size.height}" fill="#2f6db5"/>`,
      panel({ x: 60, y: 40, width: 1160, height: 640 }, '#eef3f8'),
      '<circle cx="92" cy="68" r="9" fill="#e5695e"/><circle cx="120" cy="68" r="9" fill="#f0b94b"/>',
      '<circle cx="148" cy="68" r="9" fill="#62b957"/>',
      words(110, 140, 'Harbour office', { size: 30, fill: '#184f95' }),
      words(110, 175, lines.length ? `Sent: ${lines.at(-1)}` : 'Name of the boat', { size: 20 }),
      panel(FIELD, '#fff', edge),
      words(FIELD.x + 18, FIELD.y + 42, hasFocus ? `${letters}|` : letters, { size: 26 }),
      panel(BUTTON, '#184f95'),
      words(BUTTON.x + BUTTON.width / 2, BUTTON.y + 41, `Clicked: ${clicks}`, {
        fill: '#fff',
        anchor: 'middle',
      }),
      panel(TRACK, '#d3dde8'),
      panel({ ...box, width: BOX_SIDE, height: BOX_SIDE }, isHeld ? '#c4552d' : '#e5893e'),
      drawList(state),
      drawMenu(state),
      `<path d="${arrow}" fill="#15151a" stroke="#fff" stroke-width="2"/>`,
    ].join(''),
    size,
  );
}
