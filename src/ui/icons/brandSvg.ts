import { type BrandLogo, sanitizeBrandSvg } from './sanitizeBrandSvg';

const MOST_KEPT = 400;

/** Checking a logo is slow, and long lists repeat the same logos. */
const checked = new Map<string, { vb: string; svg: string | null }>();

export function brandSvg(logo: BrandLogo | null | undefined): string | null {
  if (!logo?.body) return null;
  const vb = logo.vb ?? '';
  const known = checked.get(logo.body);
  if (known?.vb === vb) return known.svg;

  const svg = sanitizeBrandSvg(logo);
  if (checked.size >= MOST_KEPT) checked.clear();
  checked.set(logo.body, { vb, svg });
  return svg;
}
