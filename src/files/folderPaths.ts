import { cutText } from '@/lib/cutText';
import { shownFileName } from './shownFileName';

export const partsOf = (path: string): string[] =>
  path.split('/').filter((part) => part !== '' && part !== '.');

export function folderTrail(path: string): { name: string; path: string }[] {
  const parts = partsOf(path);
  return parts.map((name, place) => ({ name, path: parts.slice(0, place + 1).join('/') }));
}

export const parentOf = (path: string): string => partsOf(path).slice(0, -1).join('/');

const LONGEST_PIECE = 20;
const KEPT_LETTERS = 8;

export const briefPath = (path: string): string =>
  path
    .split('/')
    .map(shownFileName)
    .map((piece) => (piece.length > LONGEST_PIECE ? `${cutText(piece, KEPT_LETTERS)}…` : piece))
    .join('/');
