import { useState } from 'react';
import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { PdfView } from '@/platform/pages/PdfView';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { useCachedViewerUri } from '../preloading/useCachedViewerUri';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { PAGE_GAP } from '../viewerLimits';

/** A PDF of which the server draws no pages. */
export function PdfDocument(page: ViewerPage) {
  const { uri, name, attempt, onRetry, onOpen } = page;
  const file = useCachedViewerUri({ uri, attempt }, `${name}.pdf`);
  const [broken, setBroken] = useState(false);
  if (file.status === 'open') return <PreviewPending {...file} onRetry={onRetry} onOpen={onOpen} />;
  if (file.status === 'ready' && !broken)
    return <PdfView uri={file.content} gap={PAGE_GAP} onError={() => setBroken(true)} />;
  if (!broken && !isOwnMediaUrl(uri)) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  return <PreviewTextFallback {...page} />;
}
