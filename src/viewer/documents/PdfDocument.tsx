import { useState } from 'react';
import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { PdfView } from '@/platform/pages/PdfView';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { useCachedViewerUri } from '../preloading/useCachedViewerUri';
import { PreviewFailure } from '../screen/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { PAGE_GAP } from '../viewerLimits';

/** A PDF of which the server draws no pages. */
export function PdfDocument(page: ViewerPage) {
  const { uri, name, attempt, onRetry, onOpen } = page;
  const file = useCachedViewerUri(uri, `${name}.pdf`, true, attempt);
  const [broken, setBroken] = useState(false);
  if (file.loading) return <LateSpinner after={300} />;
  if (file.failed && !isOwnMediaUrl(uri)) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  if (file.failed || broken) return <PreviewTextFallback {...page} />;
  return <PdfView uri={file.uri} gap={PAGE_GAP} onError={() => setBroken(true)} />;
}
