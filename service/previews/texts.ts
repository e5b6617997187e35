import { open } from 'node:fs/promises';
import { extname } from 'node:path';
import { getBOMEncoding } from '@exodus/bytes/encoding-browser.js';
import { decodeText } from '@/lib/decodeText';
import { escapeMarkdown } from '@/render/markup/cleanReplyText';
import { beside } from './beside';
import { askReader } from './reader';

const MOST_CHARACTERS = 2_000_000;
const LONGEST_CHARACTER = 4;
const LOOKED_AT = 4096;

/** Reads only as much as a preview needs. */
async function beginningOf(path: string): Promise<Buffer> {
  const file = await open(path);
  try {
    const { size } = await file.stat();
    const { buffer, bytesRead } = await file.read({
      buffer: Buffer.alloc(Math.min(size, (MOST_CHARACTERS + 1) * LONGEST_CHARACTER)),
    });
    return buffer.subarray(0, bytesRead);
  } finally {
    await file.close();
  }
}

/** Whether a file contains text, whatever its name. UTF-16 is recognised by its byte order mark. */
const looksLikeText = (bytes: Buffer): boolean =>
  getBOMEncoding(bytes) !== null || !bytes.subarray(0, LOOKED_AT).includes(0);

/** The app renders the text as markdown: "2*450*12" would lose its asterisks. */
const asMarkdown = (words: string) => escapeMarkdown(words.replace(/^[ \t]+/gm, ''));

async function wholeText(path: string, name: string): Promise<string> {
  const ending = extname(name).toLowerCase();
  if (ending === '.docx') return asMarkdown(await askReader('docxText', path));
  const pages = ending === '.pdf' ? path : beside(path, 'pages.pdf');
  if (pages) return asMarkdown(await askReader('pdfWords', pages));
  const bytes = await beginningOf(path);
  return looksLikeText(bytes) ? decodeText(bytes) : '';
}

export async function textPreview(path: string, name: string) {
  const text = await wholeText(path, name).catch(() => '');
  return { text: text.slice(0, MOST_CHARACTERS), truncated: text.length > MOST_CHARACTERS };
}
