import { svgPathVerdict } from './svgPathVerdict';

/** A logo from the server: the content of an <svg> element and its viewBox. */
export type BrandLogo = { body?: string | null; vb?: string | null };

const MAX_BODY_LENGTH = 20_000;
const NAME = '[\\w:-]+';
const VALUE = '"[^"<]*"|\'[^\'<]*\'';
const SHAPE = '(?:path|g|rect|circle|ellipse|line)';
/** Everything a logo may contain. Stricter than SVG, because phones fail on unquoted attributes, for example. */
const ALLOWED_PIECE = new RegExp(
  `\\s+|<!--[^]*?-->|</${SHAPE}\\s*>|<${SHAPE}((?:\\s+${NAME}\\s*=\\s*(?:${VALUE}))*)\\s*/?>`,
  'y',
);
const ATTRIBUTES = new RegExp(`(${NAME})\\s*=\\s*(${VALUE})`, 'g');
/** Event handlers and links: "onclick", "href", "xlink:href". */
const UNSAFE_ATTRIBUTE = /^on|(?:^|:)href$/i;
const VIEW_BOX = /^[-+\d.e]+(?:(?:\s+|\s*,\s*)[-+\d.e]+){3}$/i;

type Attribute = { name: string; value: string };

function attributesIn(body: string): readonly Attribute[] | null {
  const attributes: Attribute[] = [];
  for (let at = 0; at < body.length; at = ALLOWED_PIECE.lastIndex) {
    ALLOWED_PIECE.lastIndex = at;
    const piece = ALLOWED_PIECE.exec(body);
    if (!piece) return null;
    for (const [, name = '', value = ''] of (piece[1] ?? '').matchAll(ATTRIBUTES)) {
      attributes.push({ name, value: value.slice(1, -1) });
    }
  }
  return attributes;
}

export function sanitizeBrandSvg(logo: BrandLogo | null | undefined): string | null {
  const body = logo?.body?.trim() ?? '';
  if (!body || body.length > MAX_BODY_LENGTH || body.includes('\\')) return null;

  const attributes = attributesIn(body);
  if (!attributes || attributes.some(({ name }) => UNSAFE_ATTRIBUTE.test(name))) return null;
  const paths = attributes.filter(({ name }) => name === 'd');
  if (!paths.length || !paths.every(({ value }) => svgPathVerdict(value) === 'ok')) return null;

  const vb = logo?.vb?.trim() ?? '';
  const viewBox = VIEW_BOX.test(vb) ? vb : '0 0 24 24';
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${body}</svg>`;
}
