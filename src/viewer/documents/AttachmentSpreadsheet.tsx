import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { LockedWebView, type LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { PreviewPending } from '@/viewer/PreviewNotice';
import { deleteCachedFile, readHtmlPage, useFileReading } from '../fileReading';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { INITIAL_ZOOM, pinchedZoom, sheetMessage, sheetViewerPage, zoomMessage } from './sheetZoom';

type AttachmentSpreadsheetProps = Pick<
  ViewerPage,
  'uri' | 'name' | 'attempt' | 'onRetry' | 'onOpen' | 'onGone'
>;

const CACHE_NAME = 'spreadsheet-preview.html';
/** On phones, the app recognises the pinch gesture. In browsers, the spreadsheet's page does. */
const APP_HANDLES_PINCH = Platform.OS !== 'web';

export function AttachmentSpreadsheet(props: AttachmentSpreadsheetProps) {
  const { uri, attempt, onRetry, onOpen } = props;
  const reading = useFileReading('table', { uri, attempt }, () =>
    readHtmlPage(uri, { cacheName: CACHE_NAME, attempt }),
  );
  const [broken, setBroken] = useState(false);
  if (reading.status === 'loading') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'failed' || broken) return <PreviewTextFallback {...props} />;
  const fail = () => {
    void deleteCachedFile(uri, CACHE_NAME);
    setBroken(true);
  };
  return <SheetPage page={reading.content} onDownload={onOpen} onError={fail} />;
}

type SheetPageProps = { page: string; onDownload?: () => void; onError: () => void };

function SheetPage({ page, onDownload, onError }: SheetPageProps) {
  const html = useMemo(() => sheetViewerPage(page, APP_HANDLES_PINCH), [page]);
  const webView = useRef<LockedWebViewHandle>(null);
  const zoomState = useRef(INITIAL_ZOOM);
  const frame = useRef(0);
  const nextMessage = useRef('');
  useEffect(() => () => cancelAnimationFrame(frame.current), []);

  /** Sends at most one zoom per frame, because fingers move faster than the page can draw. */
  const sendZoomSoon = useCallback((message: string) => {
    nextMessage.current = message;
    frame.current ||= requestAnimationFrame(() => {
      frame.current = 0;
      webView.current?.send(nextMessage.current);
    });
  }, []);

  // A ref, because Reanimated copies normal variables into each of the gesture's callbacks.
  const zoomAtStart = useRef(1);
  const gesture = useMemo(() => {
    const pinch = Gesture.Pinch()
      .runOnJS(true)
      .shouldCancelWhenOutside(false)
      .onBegin(() => {
        zoomAtStart.current = zoomState.current.zoom;
      })
      .onUpdate(({ scale, focalX, focalY }) => {
        const zoom = pinchedZoom(zoomState.current, zoomAtStart.current, scale);
        zoomState.current = { ...zoomState.current, zoom };
        sendZoomSoon(zoomMessage(zoom, focalX, focalY));
      });
    return Gesture.Simultaneous(Gesture.Native().shouldCancelWhenOutside(false), pinch);
  }, [sendZoomSoon]);

  const handleMessage = (text: string, origin: string) => {
    // The page is loaded from a string, so its messages have the origin "null".
    const message = origin === 'null' ? sheetMessage(text) : null;
    if (message?.type === 'zoom') zoomState.current = { ...zoomState.current, ...message.change };
    else if (message) onDownload?.();
  };
  return (
    <GestureDetector gesture={gesture}>
      <View collapsable={false} style={styles.page}>
        <LockedWebView
          ref={webView}
          url="about:blank"
          html={html}
          zoomDisabled
          sharesTouches
          mayOpen={() => false}
          onMessage={handleMessage}
          onLoad={() => sendZoomSoon(zoomMessage(zoomState.current.zoom))}
          onError={onError}
          style={styles.page}
        />
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignSelf: 'stretch', backgroundColor: '#fff' } });
