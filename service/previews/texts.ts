import { open } from 'node:fs/promises';
import { extname } from 'node:path';
import { extractRawText } from 'mammoth';
import { beside } from './beside';
import { decodeText, looksLikeText } from './decodeText';
import { pdfText, withPdf } from './pdf';

const MOST_CHARACTERS = 2_000_000;
const LONGEST_CHARACTER = 4;

/** As much of a file as a preview may need: others are far larger. */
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

async function wholeText(path: string, name: string): Promise<string> {
  const ending = extname(name).toLowerCase();
  if (ending === '.docx') return (await extractRawText({ path })).value;
  const pages = ending === '.pdf' ? path : beside(path, 'pages.pdf');
  if (pages) return withPdf(pages, pdfText);
  const bytes = await beginningOf(path);
  return looksLikeText(bytes) ? decodeText(bytes) : '';
}

/** The words of a file; none when it holds none that can be read. */
export async function textPreview(path: string, name: string) {
  const text = await wholeText(path, name).catch(() => '');
  return { text: text.slice(0, MOST_CHARACTERS), truncated: text.length > MOST_CHARACTERS };
}
