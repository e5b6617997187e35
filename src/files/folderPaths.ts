import { cutText } from '@/lib/cutText';
import { shownFileName } from './shownFileName';

export const pathParts = (path: string): string[] =>
  path.split('/').filter((part) => part !== '' && part !== '.');

/** For "a/b": the folders "a" and "a/b". */
export function folderTrail(path: string): { name: string; path: string }[] {
  const parts = pathParts(path);
  return parts.map((name, index) => ({ name, path: parts.slice(0, index + 1).join('/') }));
}

export const parentOf = (path: string): string => pathParts(path).slice(0, -1).join('/');

const MAX_NAME_LENGTH = 20;
const SHORTENED_LENGTH = 8;

/** Shortens long names of folders. */
export const briefPath = (path: string): string =>
  path
    .split('/')
    .map(shownFileName)
    .map((name) => (name.length > MAX_NAME_LENGTH ? `${cutText(name, SHORTENED_LENGTH)}…` : name))
    .join('/');
