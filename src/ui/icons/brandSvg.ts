import { type BrandLogo, sanitizeBrandSvg } from './sanitizeBrandSvg';

const MAX_CACHED = 400;

/** Checking a logo is slow, and long lists repeat the same logos. */
const cache = new Map<string, { vb: string; svg: string | null }>();

export function brandSvg(logo: BrandLogo | null | undefined): string | null {
  if (!logo?.body) return null;
  const vb = logo.vb ?? '';
  const cached = cache.get(logo.body);
  if (cached?.vb === vb) return cached.svg;

  const svg = sanitizeBrandSvg(logo);
  if (cache.size >= MAX_CACHED) cache.clear();
  cache.set(logo.body, { vb, svg });
  return svg;
}
