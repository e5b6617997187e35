import { cutText } from '@/lib/cutText';
import { shownFileName } from './shownFileName';

export const partsOf = (path: string): string[] =>
  path.split('/').filter((part) => part !== '' && part !== '.');

/** The folders on the way to a path, the last one being the path itself. */
export function folderTrail(path: string): { name: string; path: string }[] {
  const parts = partsOf(path);
  return parts.map((name, place) => ({ name, path: parts.slice(0, place + 1).join('/') }));
}

/** The folder in which something lies. */
export const parentOf = (path: string): string => partsOf(path).slice(0, -1).join('/');

const LONGEST_PIECE = 20;
const KEPT_LETTERS = 8;

/** Where there is little room: of long names only the beginning. */
export const briefPath = (path: string): string =>
  path
    .split('/')
    .map(shownFileName)
    .map((piece) => (piece.length > LONGEST_PIECE ? `${cutText(piece, KEPT_LETTERS)}…` : piece))
    .join('/');
