import { isRecord } from '@/lib/isRecord';
import { parseUrl } from '@/lib/parseUrl';
import { dropCopy, readFileJson, readFileText } from '../fileReads';
import { TEXT_PREVIEW_MAX_CHARS } from '../viewerLimits';

export type TextPreview = {
  text: string;
  truncated: boolean;
};

const EXTRACTED = 'document-text.json';

export const textPreview = (text: string): TextPreview => ({
  text: text.slice(0, TEXT_PREVIEW_MAX_CHARS),
  truncated: text.length > TEXT_PREVIEW_MAX_CHARS,
});

function readAnswer(answer: unknown): TextPreview {
  if (!isRecord(answer)) throw new Error('No text');
  return { text: typeof answer.text === 'string' ? answer.text : '', truncated: answer.truncated === true };
}

/** The server extracts the text of documents; text files are read directly. */
export async function readPreviewText(uri: string, attempt = 0): Promise<TextPreview> {
  if (parseUrl(uri)?.searchParams.get('as') !== 'text') {
    const longest = TEXT_PREVIEW_MAX_CHARS + 1;
    return textPreview(await readFileText(uri, { cacheName: 'document.txt', longest, attempt }));
  }
  const preview = await readFileJson(uri, { cacheName: EXTRACTED, attempt }, readAnswer);
  // The server may not have extracted the text yet, so an empty answer isn't cached.
  if (!preview.text) await dropCopy(uri, EXTRACTED);
  return preview;
}
