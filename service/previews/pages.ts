import { createHash } from 'node:crypto';
import { statSync } from 'node:fs';
import { extname } from 'node:path';
import { refuse } from '../core/http';
import { beside } from './beside';
import { pdfPicture, pdfSizes, withPdf } from './pdf';

const MOST_PAGES = 100;
const DECKS = ['.ppt', '.pptx', '.odp', '.key'];

/** Only PDFs are drawn here. Of other documents there may be one beside them. */
function drawablePath(path: string, name: string): string {
  if (extname(name).toLowerCase() === '.pdf') return path;
  return beside(path, 'pages.pdf') ?? refuse(422, 'This document can’t be shown');
}

const unreadable = () => refuse(422, 'This document can’t be read');

export function pageManifest(path: string, name: string) {
  const source = drawablePath(path, name);
  const { size, mtimeMs } = statSync(source);
  return withPdf(source, async (document) => {
    const pages = await pdfSizes(document, MOST_PAGES);
    return {
      version: 3,
      count: pages.length,
      total_count: document.numPages,
      truncated: document.numPages > pages.length,
      pages,
      hash: createHash('sha1').update(`${size} ${mtimeMs}`).digest('hex').slice(0, 12),
      deck: DECKS.includes(extname(name).toLowerCase()),
    };
  }).catch(unreadable);
}

export async function pagePicture(path: string, name: string, index: number, width: number) {
  return withPdf(drawablePath(path, name), async (document) =>
    index < document.numPages ? pdfPicture(document, index, width) : null,
  ).catch(unreadable);
}
