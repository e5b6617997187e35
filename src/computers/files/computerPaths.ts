import { cutText } from '@/lib/cutText';

/** The orders in which the server lists a folder of the cloud computer. */
export const COMPUTER_SORTS = ['modified', 'name', 'size'] as const;
export type ComputerSort = (typeof COMPUTER_SORTS)[number];

const LONGEST_PIECE = 20;
const KEPT_LETTERS = 8;

export const briefPath = (path: string): string =>
  path
    .split('/')
    .map((piece) => (piece.length > LONGEST_PIECE ? `${cutText(piece, KEPT_LETTERS)}…` : piece))
    .join('/');
