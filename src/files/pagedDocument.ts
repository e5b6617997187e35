import { isRecord } from '@/lib/isRecord';
import { previewModeUrl } from './previewAddress';

const MAX_PAGES = 100;
const DEFAULT_RATIO = 16 / 9;
const MAX_PIXEL_RATIO = 3;

export type PagedDocument = {
  /** The number of pages that have an image. */
  count: number;
  /** The number of all pages. */
  total: number;
  truncated: boolean;
  /** Width and height of each page; 0 if unknown. */
  sizes: readonly (readonly [number, number])[];
  /** Changes with the content. */
  hash: string;
  /** Slides instead of pages. */
  deck: boolean;
  /** The server has the page images in several widths. */
  v2: boolean;
};

/** The widths in which the server has page images, in pixels. */
export type PageTier = 480 | 960 | 1440;

const numberOf = (value: unknown): number => {
  const number = typeof value === 'string' || typeof value === 'number' ? Number(value) : 0;
  return Number.isFinite(number) ? number : 0;
};

export function pagedDocument(manifest: unknown, isDeck = false): PagedDocument {
  const fields = isRecord(manifest) ? manifest : {};
  const count = Math.min(MAX_PAGES, Math.max(0, Math.floor(numberOf(fields.count))));
  const total = Math.max(count, Math.floor(numberOf(fields.total_count)));
  const pages: unknown[] = Array.isArray(fields.pages) ? fields.pages : [];
  return {
    count,
    total,
    truncated: fields.truncated === true || total > count,
    sizes: pages.map((page) => (Array.isArray(page) ? [numberOf(page[0]), numberOf(page[1])] : [0, 0])),
    hash: typeof fields.hash === 'string' ? fields.hash : '',
    deck: typeof fields.deck === 'boolean' ? fields.deck : isDeck,
    v2: numberOf(fields.version) >= 2,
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
  return width > 0 && height > 0 ? width / height : DEFAULT_RATIO;
}

export function pageTier(width: number, pixelRatio: number): PageTier {
  const pixels = width * Math.min(MAX_PIXEL_RATIO, pixelRatio || 1);
  if (pixels <= 480) return 480;
  return pixels <= 960 ? 960 : 1440;
}
