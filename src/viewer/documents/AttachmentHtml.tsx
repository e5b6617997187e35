import { useState } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { readFileText, useFileReading } from '../fileReading';
import type { ViewerPage } from '../screen/ViewerContent';
import { HTML_PREVIEW_MAX_CHARS } from '../viewerLimits';
import { htmlPreviewPage } from './htmlPreviewPage';
import { useLinkBar } from './useLinkBar';

async function readPage(uri: string, attempt: number): Promise<string> {
  // One character more than allowed shows that the page is too long.
  const maxLength = HTML_PREVIEW_MAX_CHARS + 1;
  const text = await readFileText(uri, { cacheName: 'document.html', maxLength, attempt });
  if (text.length > HTML_PREVIEW_MAX_CHARS) throw new Error('The page is too long');
  return htmlPreviewPage(text, Platform.OS === 'web');
}

type AttachmentHtmlProps = Pick<ViewerPage, 'uri' | 'attempt' | 'onRetry' | 'onOpen'>;

export function AttachmentHtml({ uri, attempt, onRetry, onOpen }: AttachmentHtmlProps) {
  const reading = useFileReading('page', { uri, attempt }, () => readPage(uri, attempt));
  const [isBroken, setIsBroken] = useState(false);
  const links = useLinkBar();
  if (reading.status === 'loading') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'failed' || isBroken) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  return (
    <>
      <LockedWebView
        url="about:blank"
        html={reading.content}
        mayOpen={(address) => {
          links.showLink(address);
          return false;
        }}
        onError={() => setIsBroken(true)}
        style={styles.page}
      />
      {links.bar}
    </>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignSelf: 'stretch', backgroundColor: '#fff' } });
