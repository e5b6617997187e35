import { asJpeg, panel, words } from '../computers/live/drawDesktop';
import type { Area, Point, Size } from '../core/geometry';
import { KNOB_WIDTH, type Tab } from './tab';
import type { PagePart } from './webPages';

const MOST_LETTERS = 40;
const INK = '#1f2d3d';
const LINK = '#184f95';

function drawPart(part: PagePart, area: Area, { texts, focus, slid }: Tab): string {
  const line = area.y + area.height / 2 + 8;
  switch (part.kind) {
    case 'heading':
      return words(area.x, area.y + 44, part.text, { size: 42, fill: LINK });
    case 'text':
      return words(area.x, line, part.text);
    case 'link':
      return words(area.x, line, part.text, { size: 26, fill: LINK }).replace(
        '<text ',
        '<text text-decoration="underline" ',
      );
    case 'button':
      return (
        panel(area, LINK) +
        words(area.x + area.width / 2, line, part.text, { fill: '#fff', anchor: 'middle' })
      );
    case 'field': {
      const hasFocus = focus === part.name;
      const text = [...(texts.get(part.name) ?? '')].slice(-MOST_LETTERS).join('');
      const edge = `stroke="${hasFocus ? '#2f6db5' : '#9fb3c8'}" stroke-width="${hasFocus ? 4 : 2}"`;
      return (
        words(area.x, area.y - 10, part.label, { size: 20 }) +
        panel(area, '#fff', edge) +
        words(area.x + 16, line, hasFocus ? `${text}|` : text, { size: 26, fill: INK })
      );
    }
    case 'slider':
      return (
        panel(area, '#d3dde8') +
        panel({ x: area.x + slid, y: area.y + 5, width: KNOB_WIDTH, height: area.height - 10 }, '#e5893e')
      );
  }
}

type View = { tab: Tab; size: Size; pointer: Point; isHeld: boolean };

/** Draws the visible part of a page, with a clock that shows that the picture is live. */
export function drawPage({ tab, size, pointer, isHeld }: View): Promise<Buffer> {
  const seen = tab.page.parts.flatMap((part) => {
    const area = { ...part.area, y: part.area.y - tab.scrollTop };
    return area.y + area.height > -40 && area.y < size.height + 40 ? [drawPart(part, area, tab)] : [];
  });
  const arrow = `M${pointer.x} ${pointer.y}l0 28 7 -6 5 11 6 -3 -5 -10 9 -1z`;
  return asJpeg(
    [
      `<rect width="${size.width}" height="${size.height}" fill="#fff"/>`,
      ...seen,
      words(size.width - 130, 40, new Date().toISOString().slice(11, 19), { size: 22 }),
      `<path d="${arrow}" fill="${isHeld ? '#e5893e' : '#15151a'}" stroke="#fff" stroke-width="2"/>`,
    ].join(''),
    size,
  );
}
