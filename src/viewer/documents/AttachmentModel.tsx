import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isGone, isTemporaryStatus } from '@/api/request/apiError';
import { isIncognitoFile } from '@/cache/incognitoChats';
import { isSameAttachmentDocument } from '@/files/sameDocument';
import { useUiLanguage } from '@/i18n/translation';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { useImageRetry } from '@/ui/images/useImageRetry';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewFailure, PreviewSpinner } from '@/viewer/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { useTokenReady } from '../useTokenReady';
import { modelViewerPage } from './modelViewerPage';
import { pageMessage } from './pageMessage';

type AttachmentModelProps = Pick<ViewerPage, 'uri' | 'onRetry' | 'onOpen' | 'onGone'>;

export function AttachmentModel({ uri, onRetry, onOpen, onGone }: AttachmentModelProps) {
  const { colors } = useTheme();
  const language = useUiLanguage();
  const mayLoad = useTokenReady();
  const [unreadable, setUnreadable] = useState(false);
  const { attempt, failed, noteFailure } = useImageRetry();
  const [isLoading, setIsLoading] = useState(true);
  // Memoised, because a new access token would change the address, load the model again and reset its
  // rotation.
  const page = useMemo(
    () => (mayLoad ? modelViewerPage(uri, language, colors) : null),
    [mayLoad, uri, language, colors],
  );
  if ((mayLoad && !page) || unreadable || failed) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;

  const receive = (text: string, origin: string) => {
    const message = page && origin === new URL(page).origin ? pageMessage(text) : null;
    if (message?.type !== 'error') return;
    if (isGone(message.status)) onGone(message.status);
    else if (typeof message.status === 'number' && isTemporaryStatus(message.status)) noteFailure();
    else setUnreadable(true);
  };
  return (
    <View style={styles.page}>
      {page && (
        <LockedWebView
          key={attempt}
          url={page}
          rights={{ cache: !isIncognitoFile(uri) }}
          scrollDisabled
          zoomDisabled
          mayOpen={(address, isTopFrame) => isTopFrame && isSameAttachmentDocument(address, page)}
          onMessage={receive}
          onStart={() => setIsLoading(true)}
          onLoad={() => setIsLoading(false)}
          onError={noteFailure}
          style={[styles.page, { backgroundColor: colors.bg }]}
        />
      )}
      {isLoading && <PreviewSpinner />}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignSelf: 'stretch' } });
