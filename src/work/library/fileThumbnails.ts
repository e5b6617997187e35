import { fileExtOf } from '@/files/cards/fileCardNames';

/** The server makes thumbnails for these formats. */
const IMAGE_NAME = /\.(?:png|jpe?g|gif|webp|avif|bmp|hei[cf])$/i;

export const isImageFile = (name: string, mime?: string | null): boolean =>
  /^image\//i.test(mime ?? '') || IMAGE_NAME.test(name);

export const SLIDE_EXTS: ReadonlySet<string> = new Set(['ppt', 'pptx', 'odp']);

export const PAGE_THUMB_EXTS: ReadonlySet<string> = new Set([
  ...SLIDE_EXTS,
  ...['pdf', 'doc', 'docx', 'odt', 'rtf', 'ai', 'xlsx', 'xls', 'ods'],
]);

export const hasPageThumb = (name: string): boolean => PAGE_THUMB_EXTS.has(fileExtOf(name));
