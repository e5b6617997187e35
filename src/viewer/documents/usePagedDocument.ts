import { DECK_EXTS, fileExt } from '@/files/fileTypes';
import { documentOfPages, type PagedDocument, pagedDocument } from '@/files/pagedDocument';
import { type FileReading, readFileJson, useFileReading } from '../fileReading';
import type { ViewerPage } from '../screen/ViewerContent';
import { SLIDES_MANIFEST_MAX_CHARS } from '../viewerLimits';

type PagedFileProps = Pick<ViewerPage, 'uri' | 'name' | 'pages' | 'pageDocument' | 'attempt' | 'onGone'>;

export function usePagedDocument(page: PagedFileProps): FileReading<PagedDocument> {
  const { uri, name, pages, pageDocument, attempt } = page;
  const isDeck = DECK_EXTS.has(fileExt(name));
  const knownDocument = pageDocument ?? (pages.length > 0 ? documentOfPages(pages.length, isDeck) : null);
  return useFileReading('pages', page, async () => {
    if (knownDocument) return knownDocument;
    return readFileJson(
      uri,
      { cacheName: 'slides-manifest.json', maxLength: SLIDES_MANIFEST_MAX_CHARS, attempt },
      (manifest) => {
        const doc = pagedDocument(manifest, isDeck);
        if (!doc.count) throw new Error('The document has no pages');
        return doc;
      },
    );
  });
}
