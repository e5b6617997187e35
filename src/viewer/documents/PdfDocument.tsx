import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PdfView } from '@/platform/pages/PdfView';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewPending, PreviewSpinner } from '@/viewer/PreviewNotice';
import { useCachedViewerUri } from '../preloading/useCachedViewerUri';
import type { ViewerPage } from '../screen/ViewerContent';
import { PreviewTextFallback } from '../text/PreviewTextFallback';
import { PAGE_GAP } from '../viewerLimits';
import { PageCounter } from './PageCounter';
import { PdfPassword } from './PdfPassword';
import { useLinkBar } from './useLinkBar';

/** For PDFs that the server couldn't convert into images. */
export function PdfDocument(page: ViewerPage) {
  const { uri, name, attempt, onRetry, onOpen } = page;
  const file = useCachedViewerUri({ uri, attempt }, `${name}.pdf`);
  const [isBroken, setIsBroken] = useState(false);
  if (file.status === 'loading') return <PreviewPending {...file} onRetry={onRetry} onOpen={onOpen} />;
  if (file.status === 'failed' || isBroken) return <PreviewTextFallback {...page} />;
  return <PdfPages uri={file.content} onError={() => setIsBroken(true)} />;
}

type Lock = { unlock: (password: string) => void; wasTried: boolean };

function PdfPages({ uri, onError }: { uri: string; onError: () => void }) {
  const { colors } = useTheme();
  const [position, setPosition] = useState({ page: 0, count: 0 });
  const [lock, setLock] = useState<Lock | null>(null);
  const links = useLinkBar();
  return (
    <>
      <View style={styles.pages}>
        <PdfView
          uri={uri}
          gap={PAGE_GAP}
          backgroundColor={colors.border}
          onPage={(page, count) => setPosition({ page, count })}
          onLink={links.showLink}
          onLocked={(unlock, wasTried) => setLock({ unlock, wasTried })}
          onError={onError}
        />
        {!position.count && !lock && <PreviewSpinner />}
        <PageCounter {...position} />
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

const styles = StyleSheet.create({ pages: { flex: 1, alignSelf: 'stretch' } });
