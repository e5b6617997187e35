import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { previewModeUrl } from '@/files/previewAddress';
import { type FileContent, useFileReading } from '../fileReading';
import { readPreviewText } from './readPreviewText';

/** The text that our server extracts from a document; "" for files from elsewhere. */
export const useDocumentText = (file: FileContent) =>
  useFileReading('words', file, async () => {
    if (!isOwnMediaUrl(file.uri)) return '';
    return (await readPreviewText(previewModeUrl(file.uri, 'text'), file.attempt)).text;
  });
