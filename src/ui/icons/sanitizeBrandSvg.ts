import { svgPathVerdict } from './svgPathVerdict';

/** A logo as the server sends it: the inside of an SVG picture and its view box. */
export type BrandLogo = { body?: string | null; vb?: string | null };

const LONGEST_BODY = 20_000;
const NAME = '[\\w:-]+';
const VALUE = '"[^"<]*"|\'[^\'<]*\'';
const SHAPE = '(?:path|g|rect|circle|ellipse|line)';
/** All that may follow one another. The readers of phones fail on attributes without quotes, for one. */
const PIECE = new RegExp(
  `\\s+|<!--[^]*?-->|</${SHAPE}\\s*>|<${SHAPE}((?:\\s+${NAME}\\s*=\\s*(?:${VALUE}))*)\\s*/?>`,
  'y',
);
const ATTRIBUTES = new RegExp(`(${NAME})\\s*=\\s*(${VALUE})`, 'g');
/** They would run or fetch something. */
const ACTIVE = /^on|(?:^|:)href$/i;
const VIEW_BOX = /^[-+\d.e]+(?:(?:\s+|\s*,\s*)[-+\d.e]+){3}$/i;

type Attribute = { name: string; value: string };

/** The attributes of all shapes; null when there is anything else than shapes. */
function attributesIn(body: string): readonly Attribute[] | null {
  const attributes: Attribute[] = [];
  for (let at = 0; at < body.length; at = PIECE.lastIndex) {
    PIECE.lastIndex = at;
    const piece = PIECE.exec(body);
    if (!piece) return null;
    for (const [, name = '', value = ''] of (piece[1] ?? '').matchAll(ATTRIBUTES)) {
      attributes.push({ name, value: value.slice(1, -1) });
    }
  }
  return attributes;
}

/** The gate that every logo from outside passes before it is drawn: a whole SVG document, or null. */
export function sanitizeBrandSvg(logo: BrandLogo | null | undefined): string | null {
  const body = logo?.body?.trim() ?? '';
  if (!body || body.length > LONGEST_BODY || body.includes('\\')) return null;

  const attributes = attributesIn(body);
  if (!attributes || attributes.some(({ name }) => ACTIVE.test(name))) return null;
  const paths = attributes.filter(({ name }) => name === 'd');
  if (!paths.length || !paths.every(({ value }) => svgPathVerdict(value) === 'ok')) return null;

  const vb = logo?.vb?.trim() ?? '';
  const viewBox = VIEW_BOX.test(vb) ? vb : '0 0 24 24';
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${body}</svg>`;
}
