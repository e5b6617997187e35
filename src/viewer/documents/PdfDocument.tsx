import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { fetchPdfReader, PdfView, type PdfViewHandle } from '@/platform/pages/PdfView';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { useCachedViewerUri } from '../preloading/useCachedViewerUri';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { PAGE_GAP } from '../viewerLimits';
import { PageCounter } from './PageCounter';
import { PdfPassword } from './PdfPassword';
import { useLinkBar } from './useLinkBar';

const COPY = {
  en: { smaller: 'Zoom out', larger: 'Zoom in' },
  'zh-CN': { smaller: '缩小', larger: '放大' },
  'zh-TW': { smaller: '縮小', larger: '放大' },
};

/** A PDF of which the server draws no pages. */
export function PdfDocument(page: ViewerPage) {
  const { uri, onRetry, onOpen } = page;
  const [broken, setBroken] = useState<'file' | 'copy' | null>(null);
  if (!broken) return <DrawnPdf {...page} onBroken={setBroken} />;
  if (broken === 'copy' && !isOwnMediaUrl(uri)) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  return <PreviewTextFallback {...page} />;
}

type DrawnPdfProps = Pick<ViewerPage, 'uri' | 'name' | 'attempt' | 'onRetry' | 'onOpen'> & {
  /** The file can't be drawn, or there is no copy of it to be had. */
  onBroken: (what: 'file' | 'copy') => void;
};

/** A PDF as this device draws it. */
export function DrawnPdf({ uri, name, attempt, onRetry, onOpen, onBroken }: DrawnPdfProps) {
  const file = useCachedViewerUri({ uri, attempt }, `${name}.pdf`);
  const isMissing = file.status === 'failed';
  const tellMissing = useEffectEvent(() => onBroken('copy'));
  useEffect(() => {
    if (isMissing) tellMissing();
  }, [isMissing]);
  useEffect(() => {
    fetchPdfReader().catch(() => {});
  }, []);
  if (file.status === 'open') return <PreviewPending {...file} onRetry={onRetry} onOpen={onOpen} />;
  return file.status === 'ready' && <PdfPages uri={file.content} onError={() => onBroken('file')} />;
}

type Lock = { unlock: (password: string) => void; wasTried: boolean };

function PdfPages({ uri, onError }: { uri: string; onError: () => void }) {
  const view = useRef<PdfViewHandle>(null);
  const [place, setPlace] = useState({ page: 0, count: 0 });
  const [lock, setLock] = useState<Lock | null>(null);
  const links = useLinkBar();
  return (
    <>
      <View style={styles.pages}>
        <PdfView
          ref={view}
          uri={uri}
          gap={PAGE_GAP}
          onPage={(page, count) => setPlace({ page, count })}
          onLink={links.offer}
          onLocked={(unlock, wasTried) => setLock({ unlock, wasTried })}
          onError={onError}
        />
        {Platform.OS === 'web' && place.count > 0 && (
          <ZoomButtons onPress={(factor) => view.current?.enlarge(factor)} />
        )}
        {!place.count && !lock && (
          <View style={styles.pending}>
            <LateSpinner after={300} />
          </View>
        )}
        <PageCounter {...place} />
        {lock && (
          <View style={StyleSheet.absoluteFill}>
            <PdfPassword
              isWrong={lock.wasTried}
              onSubmit={(password) => {
                setLock(null);
                lock.unlock(password);
              }}
            />
          </View>
        )}
      </View>
      {links.bar}
    </>
  );
}

/** For those who have neither two fingers nor a wheel. */
function ZoomButtons({ onPress }: { onPress: (factor: number) => void }) {
  const copy = useCopy(COPY);
  return (
    <View style={styles.zoom}>
      <Touchable accessibilityLabel={copy.smaller} onPress={() => onPress(1 / 1.25)} style={styles.button}>
        <Ionicons name="remove" size={20} color="#fff" />
      </Touchable>
      <Touchable accessibilityLabel={copy.larger} onPress={() => onPress(1.25)} style={styles.button}>
        <Ionicons name="add" size={20} color="#fff" />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  pages: { flex: 1, alignSelf: 'stretch' },
  pending: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  zoom: {
    position: 'absolute',
    left: 12,
    bottom: 12,
    flexDirection: 'row',
    borderRadius: 22,
    backgroundColor: 'rgba(0,0,0,0.65)',
  },
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
