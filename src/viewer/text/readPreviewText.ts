import { isRecord } from '@/lib/isRecord';
import { parseUrl } from '@/lib/parseUrl';
import { deleteCachedFile, readFileJson, readFileText } from '../fileReading';
import { TEXT_PREVIEW_MAX_CHARS } from '../viewerLimits';

export type TextPreview = {
  text: string;
  truncated: boolean;
};

const EXTRACTED_TEXT_NAME = 'document-text.json';

export const textPreview = (text: string): TextPreview => ({
  text: text.slice(0, TEXT_PREVIEW_MAX_CHARS),
  truncated: text.length > TEXT_PREVIEW_MAX_CHARS,
});

function readExtractedText(answer: unknown): TextPreview {
  if (!isRecord(answer)) throw new Error('No text');
  return { text: typeof answer.text === 'string' ? answer.text : '', truncated: answer.truncated === true };
}

/** The server extracts the text of documents; text files are read directly. */
export async function readPreviewText(uri: string, attempt = 0): Promise<TextPreview> {
  if (parseUrl(uri)?.searchParams.get('as') !== 'text') {
    const maxLength = TEXT_PREVIEW_MAX_CHARS + 1;
    return textPreview(await readFileText(uri, { cacheName: 'document.txt', maxLength, attempt }));
  }
  const preview = await readFileJson(uri, { cacheName: EXTRACTED_TEXT_NAME, attempt }, readExtractedText);
  // The server may not have extracted the text yet, so an empty answer isn't cached.
  if (!preview.text) await deleteCachedFile(uri, EXTRACTED_TEXT_NAME);
  return preview;
}
