import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { parseUrl } from '@/lib/parseUrl';
import { openAddress } from '@/platform/network/openAddress';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { dropCopy, readFileText, useReading } from '../fileReads';
import { PreviewFailure } from '../screen/PreviewNotice';
import type { ViewerPage } from '../screen/ViewerContent';
import { HTML_PREVIEW_MAX_CHARS } from '../viewerLimits';
import { htmlPreviewPage } from './htmlPreviewPage';

type AttachmentHtmlProps = Pick<ViewerPage, 'uri' | 'attempt' | 'onRetry' | 'onOpen'>;

const CACHE_NAME = 'document.html';
const BLANK = 'about:blank';

async function readDocument(uri: string, attempt: number): Promise<string> {
  const longest = HTML_PREVIEW_MAX_CHARS + 1;
  const text = await readFileText(uri, { cacheName: CACHE_NAME, longest, attempt });
  if (text.length > HTML_PREVIEW_MAX_CHARS) throw new Error('The page is too long');
  return text;
}

/** An HTML document as the page that it is. It stays where it is: links open in the browser, if the user wants. */
export function AttachmentHtml({ uri, attempt, onRetry, onOpen }: AttachmentHtmlProps) {
  const reading = useReading(() => readDocument(uri, attempt));
  const text = reading.status === 'ready' ? reading.content : null;
  const page = useMemo(() => text !== null && htmlPreviewPage(text), [text]);
  const [broken, setBroken] = useState(false);
  const [link, setLink] = useState<URL | null>(null);

  if (reading.status === 'loading') return <LateSpinner after={300} />;
  if (page === false || broken) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  const offer = (address: string) => {
    const target = parseUrl(address);
    if (target?.protocol === 'https:') setLink(target);
    return false;
  };
  return (
    <>
      <LockedWebView
        url={BLANK}
        html={page}
        untrusted
        rights={{ scripts: true }}
        mayOpen={offer}
        onError={() => {
          void dropCopy(uri, CACHE_NAME);
          setBroken(true);
        }}
        style={styles.page}
      />
      {link && <LinkBar link={link} onClose={() => setLink(null)} />}
    </>
  );
}

function LinkBar({ link, onClose }: { link: URL; onClose: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const open = () => {
    onClose();
    openAddress(link.href).catch(() => {});
  };
  return (
    <View style={[styles.bar, { backgroundColor: colors.surface, borderTopColor: colors.border }]}>
      <Touchable accessibilityRole="link" onPress={open} style={styles.link}>
        <Text numberOfLines={1} style={[styles.linkText, { color: colors.text }]}>
          {t('files.openLink', { host: link.hostname })}
        </Text>
      </Touchable>
      <Touchable onPress={onClose} accessibilityLabel={t('common.close')} style={styles.close}>
        <Ionicons name="close" size={20} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  // Documents count on white paper.
  page: { flex: 1, alignSelf: 'stretch', backgroundColor: '#fff' },
  bar: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  link: { flex: 1, minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  linkText: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
