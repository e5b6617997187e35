import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { LockedWebView, type LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { PreviewPending } from '@/viewer/PreviewNotice';
import { dropCopy, readFileText, useReading } from '../fileReads';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { HTML_PREVIEW_MAX_CHARS } from '../viewerLimits';
import { FIRST_ZOOM, pinchedZoom, sheetMessage, sheetViewerPage, zoomCall } from './sheetZoom';

type AttachmentSpreadsheetProps = Pick<
  ViewerPage,
  'uri' | 'name' | 'attempt' | 'onRetry' | 'onOpen' | 'onGone'
>;

const CACHE_NAME = 'spreadsheet-preview.html';
/** On phones, the app recognises the pinch gesture. In browsers, the spreadsheet's page does. */
const PINCHES = Platform.OS !== 'web';

export function AttachmentSpreadsheet(props: AttachmentSpreadsheetProps) {
  const { uri, attempt, onRetry, onOpen } = props;
  const reading = useReading('table', { uri, attempt }, () =>
    readFileText(uri, { cacheName: CACHE_NAME, longest: HTML_PREVIEW_MAX_CHARS, attempt }),
  );
  const [broken, setBroken] = useState(false);
  if (reading.status === 'open') return <PreviewPending {...reading} onRetry={onRetry} onOpen={onOpen} />;
  if (reading.status === 'failed' || broken) return <PreviewTextFallback {...props} />;
  const fail = () => {
    void dropCopy(uri, CACHE_NAME);
    setBroken(true);
  };
  return <SheetPage page={reading.content} onDownload={onOpen} onError={fail} />;
}

type SheetPageProps = { page: string; onDownload?: () => void; onError: () => void };

function SheetPage({ page, onDownload, onError }: SheetPageProps) {
  const html = useMemo(() => sheetViewerPage(page, PINCHES), [page]);
  const view = useRef<LockedWebViewHandle>(null);
  const state = useRef(FIRST_ZOOM);
  const frame = useRef(0);
  const waiting = useRef('');
  useEffect(() => () => cancelAnimationFrame(frame.current), []);

  /** Sends at most one zoom per frame, because fingers move faster than the page can draw. */
  const askSoon = useCallback((call: string) => {
    waiting.current = call;
    frame.current ||= requestAnimationFrame(() => {
      frame.current = 0;
      view.current?.send(waiting.current);
    });
  }, []);

  // A ref, because Reanimated copies normal variables into each of the gesture's callbacks.
  const from = useRef(1);
  const gesture = useMemo(() => {
    const pinch = Gesture.Pinch()
      .runOnJS(true)
      .shouldCancelWhenOutside(false)
      .onBegin(() => {
        from.current = state.current.zoom;
      })
      .onUpdate(({ scale, focalX, focalY }) => {
        const zoom = pinchedZoom(state.current, from.current, scale);
        state.current = { ...state.current, zoom };
        askSoon(zoomCall(zoom, focalX, focalY));
      });
    return Gesture.Simultaneous(Gesture.Native().shouldCancelWhenOutside(false), pinch);
  }, [askSoon]);

  const receive = (text: string, origin: string) => {
    // The page is loaded from a string, so its messages have the origin "null".
    const message = origin === 'null' ? sheetMessage(text) : null;
    if (message?.type === 'zoom') state.current = { ...state.current, ...message.change };
    else if (message) onDownload?.();
  };
  return (
    <GestureDetector gesture={gesture}>
      <View collapsable={false} style={styles.page}>
        <LockedWebView
          ref={view}
          url="about:blank"
          html={html}
          zoomDisabled
          sharesTouches
          mayOpen={() => false}
          onMessage={receive}
          onLoad={() => askSoon(zoomCall(state.current.zoom))}
          onError={onError}
          style={styles.page}
        />
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignSelf: 'stretch', backgroundColor: '#fff' } });
