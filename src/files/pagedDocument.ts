import { isRecord } from '@/lib/isRecord';
import { previewModeUrl } from './previewAddress';

const MOST_PAGES = 100;
const USUAL_RATIO = 16 / 9;
const SHARPEST_RATIO = 3;

export type PagedDocument = {
  /** The number of pages that have an image. */
  count: number;
  total: number;
  truncated: boolean;
  /** Width and height of each page; 0 if unknown. */
  sizes: readonly (readonly [number, number])[];
  /** Changes with the content. */
  hash: string;
  deck: boolean;
  /** The server has the page images in several widths. */
  v2: boolean;
};

export type PageTier = 480 | 960 | 1440;

const numberOf = (value: unknown): number => {
  const number = typeof value === 'string' || typeof value === 'number' ? Number(value) : 0;
  return Number.isFinite(number) ? number : 0;
};

export function pagedDocument(manifest: unknown, isDeck = false): PagedDocument {
  const given = isRecord(manifest) ? manifest : {};
  const count = Math.min(MOST_PAGES, Math.max(0, Math.floor(numberOf(given.count))));
  const total = Math.max(count, Math.floor(numberOf(given.total_count)));
  const pages: unknown[] = Array.isArray(given.pages) ? given.pages : [];
  return {
    count,
    total,
    truncated: given.truncated === true || total > count,
    sizes: pages.map((page) => (Array.isArray(page) ? [numberOf(page[0]), numberOf(page[1])] : [0, 0])),
    hash: typeof given.hash === 'string' ? given.hash : '',
    deck: typeof given.deck === 'boolean' ? given.deck : isDeck,
    v2: numberOf(given.version) >= 2,
  };
}

export const documentOfPages = (count: number, isDeck: boolean): PagedDocument =>
  pagedDocument({ count, total_count: count }, isDeck);

export const pageImageUrl = (
  address: string,
  { v2, hash }: PagedDocument,
  page: number,
  tier: PageTier,
): string => previewModeUrl(address, 'slide', v2 ? { page, w: tier, h: hash } : { page });

export function pageRatio({ sizes }: PagedDocument, page: number): number {
  const [width, height] = sizes[page] ?? sizes[0] ?? [0, 0];
  return width > 0 && height > 0 ? width / height : USUAL_RATIO;
}

export function pageTier(width: number, pixelRatio: number): PageTier {
  const pixels = width * Math.min(SHARPEST_RATIO, pixelRatio || 1);
  if (pixels <= 480) return 480;
  return pixels <= 960 ? 960 : 1440;
}
