import { fileExtOf } from '@/files/cards/fileCardNames';

/** Formats for which the server makes thumbnails. */
const IMAGE_NAME = /\.(?:png|jpe?g|gif|webp|avif|bmp|hei[cf])$/i;

export const isImageFile = (name: string, mime?: string | null): boolean =>
  /^image\//i.test(mime ?? '') || IMAGE_NAME.test(name);

export const SLIDE_EXTS: ReadonlySet<string> = new Set(['ppt', 'pptx', 'odp']);

/** Formats for which the server renders the first page. */
export const PAGE_THUMB_EXTS: ReadonlySet<string> = new Set([
  ...SLIDE_EXTS,
  ...['pdf', 'doc', 'docx', 'odt', 'rtf', 'ai', 'xlsx', 'xls', 'ods'],
]);

export const hasPageThumb = (name: string): boolean => PAGE_THUMB_EXTS.has(fileExtOf(name));
