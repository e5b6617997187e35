import { svgPathVerdict } from './svgPathVerdict';

/** A logo as the server sends it: the inside of an SVG picture and its view box. */
export type BrandLogo = { body?: string | null; vb?: string | null };

const LONGEST_BODY = 20_000;
const TAG = /<\s*\/?\s*[a-z][\w:-]*/gi;
const SHAPE_TAG = /<\s*\/?\s*(?:path|g|rect|circle|ellipse|line)\b/gi;
const PATH_DATA = /\bd\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const VIEW_BOX = /^[-+\d.e]+(?:(?:\s+|\s*,\s*)[-+\d.e]+){3}$/i;

/** The gate that every logo from outside passes before it is drawn: a whole SVG document, or null. */
export function sanitizeBrandSvg(logo: BrandLogo | null | undefined): string | null {
  const body = logo?.body?.trim() ?? '';
  if (!body || body.length > LONGEST_BODY) return null;

  const tags = body.match(TAG)?.length ?? 0;
  if (!tags || tags !== body.match(SHAPE_TAG)?.length) return null;

  const paths = [...body.matchAll(PATH_DATA)].map(([, double, single]) => double ?? single ?? '');
  if (!paths.length || !paths.every((data) => svgPathVerdict(data) === 'ok')) return null;

  const vb = logo?.vb?.trim() ?? '';
  const viewBox = VIEW_BOX.test(vb) ? vb : '0 0 24 24';
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${body}</svg>`;
}
