import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { extractRawText } from 'mammoth';
import { typeOfName } from '../files/sendFile';
import { beside } from './beside';
import { decodeText, looksLikeText } from './decodeText';
import { pdfText, withPdf } from './pdf';

const MOST_CHARACTERS = 2_000_000;

const CODE =
  'jsonl log yaml yml py js mjs cjs jsx ts tsx sh bash zsh sql ini toml scss java kt c cc cpp h hpp cs go rs rb php swift lua r ics conf cfg env properties srt vtt tex vue diff patch rst note tsv'.split(
    ' ',
  );

const isText = (name: string) =>
  /^text\/|\/json|\/xml/.test(typeOfName(name)) || CODE.includes(extname(name).slice(1).toLowerCase());

async function wholeText(path: string, name: string): Promise<string> {
  const ending = extname(name).toLowerCase();
  if (isText(name) || !ending) {
    const bytes = await readFile(path);
    return isText(name) || looksLikeText(bytes) ? decodeText(bytes) : '';
  }
  if (ending === '.docx') return (await extractRawText({ path })).value;
  const pages = ending === '.pdf' ? path : beside(path, 'pages.pdf');
  return pages ? withPdf(pages, pdfText) : '';
}

/** The words of a file; none when it holds none that can be read. */
export async function textPreview(path: string, name: string) {
  const text = await wholeText(path, name).catch(() => '');
  return { text: text.slice(0, MOST_CHARACTERS), truncated: text.length > MOST_CHARACTERS };
}
