import { useState } from 'react';
import { fileExt } from '@/files/fileTypes';
import type { PagedDocument } from '@/files/pagedDocument';
import { previewModeUrl } from '@/files/previewAddress';
import { useTranslation } from '@/i18n/translation';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewFailure, PreviewPending, PreviewUnsupported } from '@/viewer/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewBar } from '../text/PreviewBar';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { AccessibleDocument } from './AccessibleDocument';
import { AttachmentDeck } from './AttachmentDeck';
import { AttachmentPages } from './AttachmentPages';
import { PdfDocument } from './PdfDocument';
import { usePagedDocument } from './usePagedDocument';
import { usePageFiles } from './usePageFiles';

const UNREADABLE_STATUS = 422;

export function PagedFile(page: ViewerPage) {
  const reading = usePagedDocument(page);
  const { onRetry, onOpen } = page;
  if (reading.status === 'loading') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'ready') return <Pages doc={reading.content} page={page} />;
  // Illustrator files may have neither pages nor text, which isn't an error.
  if (reading.httpStatus === UNREADABLE_STATUS && fileExt(page.name) === 'ai')
    return <PreviewUnsupported name={page.name} onOpen={page.onOpen} />;
  return <WithoutPages {...page} />;
}

/** For documents whose page images can't be had: shows them in another way. */
function WithoutPages(page: ViewerPage) {
  const { name, uri, loadPage, onRetry, onOpen } = page;
  // For files shared by others, the server doesn't provide the text.
  if (loadPage) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  // The server can't convert PDFs that have a password.
  if (fileExt(name) === 'pdf') return <PdfDocument {...page} uri={previewModeUrl(uri, null)} />;
  return <PreviewTextFallback {...page} />;
}

function Pages({ doc, page }: { doc: PagedDocument; page: ViewerPage }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { pageUris, failure, moveTo } = usePageFiles(doc, page);
  const [broken, setBroken] = useState(false);
  if (broken || failure === 'offline') return <PreviewFailure onRetry={page.onRetry} onOpen={page.onOpen} />;
  if (failure === 'refused') return <WithoutPages {...page} />;
  const pagesProps = { doc, pageUris, backgroundColor: colors.bg, onFocus: moveTo };
  const { count, total, truncated } = doc;
  return (
    <>
      <AccessibleDocument page={page}>
        {doc.deck ? (
          <AttachmentDeck {...pagesProps} />
        ) : (
          <AttachmentPages {...pagesProps} onFailure={() => setBroken(true)} />
        )}
      </AccessibleDocument>
      {truncated && <PreviewBar text={t('files.previewTruncated', { count, total })} onOpen={page.onOpen} />}
    </>
  );
}
