import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { isWebAddress } from '@/files/saving/obtainOriginal';
import { openAddress } from '@/platform/network/openAddress';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';

/** The browser shows the PDF in a tab of its own. */
export function PdfDocument(page: ViewerPage) {
  const { uri, onOpen } = page;
  const openTab = () => openAddress(mediaUrl(uri));
  return <PreviewTextFallback {...page} onOpen={isWebAddress(uri) ? openTab : onOpen} />;
}
