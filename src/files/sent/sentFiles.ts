/*
 * Turns the extension, size, duration and address of a sent file into what its card or tile shows:
 * a colour, a line of text, a time and a poster address.
 */
import { isFromOutside } from '@/api/addresses/mediaAddresses';
import { type FileCardKind, fileCardKind } from '@/files/cards/fileCardNames';
import { humanSize } from '@/files/fileSize';
import { joinWithDots } from '@/lib/joinWithDots';

const KIND_COLORS: Readonly<Record<FileCardKind, string>> = {
  document: '#3B82F6',
  spreadsheet: '#10B981',
  presentation: '#F97316',
  image: '#06B6D4',
  web: '#0EA5E9',
  code: '#475569',
  audio: '#EC4899',
  video: '#8B5CF6',
  archive: '#D97706',
  model: '#14B8A6',
  file: '#94A3B8',
};
const PLAIN_TEXT_COLOR = '#64748B';
const EXTENSION_COLORS: ReadonlyMap<string, string> = new Map([
  ['pdf', '#EF4444'],
  ['md', PLAIN_TEXT_COLOR],
  ['markdown', PLAIN_TEXT_COLOR],
  ['txt', PLAIN_TEXT_COLOR],
]);

/**
 * pdf, md, markdown and txt have colours of their own, in upper or lower case; the kind decides
 * for the rest.
 */
export const fileBadgeColor = (ext: string): string =>
  EXTENSION_COLORS.get(ext.toLowerCase()) ?? KIND_COLORS[fileCardKind(ext)];

export const sentFileSubtitle = (ext: string, size?: number | null): string =>
  joinWithDots(ext.toUpperCase(), size ? humanSize(size) : '');

/** "1:05" for 65. */
export const clockTime = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

/**
 * Exactly one path segment may stand between sandbox and files, and a query must follow, since the
 * poster's parameter is appended with &.
 */
const CHAT_FILE_DOWNLOAD = /\/(?:app-)?api\/sandbox\/[^/?]+\/files\/download\?/;

/** "" if the server can't make a still image of the video. */
export const sentVideoPosterSource = (address: string): string =>
  CHAT_FILE_DOWNLOAD.test(address) && !/[?&]as=/.test(address) && !isFromOutside(address) ? address : '';
