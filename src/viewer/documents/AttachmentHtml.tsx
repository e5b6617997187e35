import { useState } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { readHtmlPage, useFileReading } from '../fileReading';
import type { ViewerPage } from '../screen/ViewerContent';
import { htmlPreviewPage } from './htmlPreviewPage';
import { useLinkBar } from './useLinkBar';

const readPage = async (uri: string, attempt: number) =>
  htmlPreviewPage(await readHtmlPage(uri, { cacheName: 'document.html', attempt }), Platform.OS === 'web');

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
