/*
 * Describes the pages of a document and draws single ones, from the file itself or from the PDF
 * beside it. Both go through `askReader`, and whatever fails there is answered with 422.
 */
import { createHash } from 'node:crypto';
import { statSync } from 'node:fs';
import { extname } from 'node:path';
import { refuse } from '../core/http';
import { beside } from './beside';
import { askReader } from './reader';

/**
 * Of 250 pages, 100 are listed, with a total of 250 and `truncated` set.
 */
const MOST_PAGES = 100;
const DECKS = ['.ppt', '.pptx', '.odp', '.key'];

/** Only PDFs are drawn. Other documents may have a ready-made PDF. */
function drawablePath(path: string, name: string): string {
  if (extname(name).toLowerCase() === '.pdf') return path;
  return beside(path, 'pages.pdf') ?? refuse(422, 'This document can’t be shown');
}

const unreadable = () => refuse(422, 'This document can’t be read');

export async function pageManifest(path: string, name: string) {
  const source = drawablePath(path, name);
  const { size, mtimeMs } = statSync(source);
  const { pages, total } = await askReader('pageSizes', source, MOST_PAGES).catch(unreadable);
  // The hash follows the drawn PDF, but `deck` the original name.
  return {
    version: 3,
    count: pages.length,
    total_count: total,
    truncated: total > pages.length,
    pages,
    hash: createHash('sha1').update(`${size} ${mtimeMs}`).digest('hex').slice(0, 12),
    deck: DECKS.includes(extname(name).toLowerCase()),
  };
}

/**
 * A page past the end gives null, not a refusal.
 */
export const pagePicture = async (path: string, name: string, index: number, width: number) =>
  askReader('pagePicture', drawablePath(path, name), index, width).catch(unreadable);
