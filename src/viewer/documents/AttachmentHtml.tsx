import { type ReactNode, useMemo, useRef, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { addressOfFile } from '@/files/previewAddress';
import { useCopy } from '@/i18n/useCopy';
import { LockedWebView, type LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { KEYS_ARE_FREE, LEFT_EMPTY } from '@/platform/pages/lockedWebPage';
import { useSamePages } from '@/platform/pages/samePages';
import { SCREEN_LEFT } from '@/platform/pages/screenScript';
import { createKeeper, readStored } from '@/platform/pages/storedByPages';
import { useBackCloses } from '@/platform/screen/layers';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PreviewFailure, PreviewPending } from '@/viewer/PreviewNotice';
import { dropCopy, readFileText, useReading } from '../fileReads';
import type { ViewerPage } from '../screen/ViewerContent';
import { useOtherSites } from '../useOtherSites';
import { HTML_PREVIEW_MAX_CHARS } from '../viewerLimits';
import { htmlPreviewPage, previewMessage } from './htmlPreviewPage';
import { useFileBar } from './useFileBar';
import { useLastWordsOnPhone } from './useLastWordsOnPhone';
import { useLinkBar } from './useLinkBar';

const COPY = {
  en: {
    warning: "This page isn't ours. It can pass on what you enter here.",
    type: 'Type anyway',
  },
  'zh-CN': {
    warning: '此页面不是我们的，可能会把你在这里输入的内容传出去。',
    type: '仍要输入',
  },
  'zh-TW': {
    warning: '此頁面不是我們的，可能會把你在這裡輸入的內容傳出去。',
    type: '仍要輸入',
  },
};

type AttachmentHtmlProps = Pick<
  ViewerPage,
  'uri' | 'attempt' | 'lastWords' | 'onWritten' | 'onRetry' | 'onOpen'
>;

/** Documents that may take what is typed: whoever comes back to their calculator isn't asked again. */
const mayTakeKeys = new Set<string>();

const CACHE_NAME = 'document.html';
const BLANK = 'about:blank';

async function readDocument(uri: string, attempt: number): Promise<string> {
  const longest = HTML_PREVIEW_MAX_CHARS + 1;
  const text = await readFileText(uri, { cacheName: CACHE_NAME, longest, attempt });
  if (text.length > HTML_PREVIEW_MAX_CHARS) throw new Error('The page is too long');
  return text;
}

/**
 * An HTML document as the page that it is. It stays where it is: links open in the browser, and parts on other sites
 * are fetched, if the user wants. Its scripts run, and no browser can be kept from all that they might tell somebody: so
 * it learns nothing that is typed, unless the user wants that, too.
 */
export function AttachmentHtml(props: AttachmentHtmlProps) {
  const { uri, attempt, lastWords, onWritten, onRetry, onOpen } = props;
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  const reading = useReading('page', { uri, attempt }, () => readDocument(uri, attempt));
  const text = reading.status === 'ready' ? reading.content : null;
  const otherSites = useOtherSites('beginAnew');
  const isOpen = otherSites.areShown;
  const [isUsed, setUsed] = useState(false);
  const [isRefused, setRefused] = useState(false);
  const takesKeys = text !== null && mayTakeKeys.has(text);
  const view = useRef<LockedWebViewHandle>(null);
  const [broken, setBroken] = useState(false);
  const [beginnings, setBeginnings] = useState(0);
  const storageName = `file-${addressOfFile(uri)}`;
  const keep = useMemo(() => createKeeper(storageName), [storageName]);
  const tellSamePages = useSamePages(storageName, (changed) => view.current?.tellInside({ changed }));
  const leaving = useLastWordsOnPhone(view, storageName, lastWords);
  const beginning = `stored, ${beginnings} ${isOpen}`;
  const stored = useReading(beginning, { uri, attempt }, () => readStored(storageName));
  const items = stored.status === 'ready' ? (stored.content ?? '{}') : null;
  const page = useMemo(
    () => text !== null && items !== null && htmlPreviewPage(text, isOpen, items),
    [text, isOpen, items],
  );
  const [isCovered, setCovered] = useState(false);
  useBackCloses(isCovered, () => {
    setCovered(false);
    view.current?.tellInside({ type: SCREEN_LEFT });
  });
  const noteKept = () => onWritten(false);
  const links = useLinkBar(noteKept);
  const files = useFileBar(noteKept);

  for (const one of [reading, stored])
    if (one.status === 'open') return <PreviewPending {...one} onRetry={onRetry} onOpen={onOpen} />;
  if (page === false || broken) return <PreviewFailure onRetry={onRetry} onOpen={onOpen} />;
  const fail = () => {
    leaving.end();
    onWritten(false);
    void dropCopy(uri, CACHE_NAME);
    setBroken(true);
  };
  const noteUse = () => setUsed(true);
  const refuseKeys = () => setRefused(true);
  const allowKeys = () => {
    if (text === null) return;
    mayTakeKeys.add(text);
    view.current?.tellInside(KEYS_ARE_FREE);
    setRefused(false);
  };
  const receive = (text: string, _origin: string, isTouched: boolean) => {
    // A button that leads elsewhere leads nowhere: the page is there again.
    if (text === LEFT_EMPTY) return isTouched ? setBeginnings(beginnings + 1) : fail();
    leaving.hear(text);
    const message = previewMessage(text);
    if (message?.says === 'hears no keys' && takesKeys) view.current?.tellInside(KEYS_ARE_FREE);
    if (message?.says === 'holds words') onWritten(true);
    // It has begun anew.
    if (message?.says === 'keeps words' || message?.says === 'hears no keys') onWritten(false);
    if (message?.says === 'misses parts') otherSites.noteMissing();
    // What it asks for may be told by buttons alone. Where there are any, the line doesn't come under a finger.
    if (message?.says === 'can be used' || message?.says === 'leads to') noteUse();
    if (message?.says === 'wants keys') refuseKeys();
    // Nobody is held by a page that covers itself again and again.
    if (message?.says === 'is covered' && isTouched) setCovered(true);
    if (message?.says === 'is uncovered' || message?.says === 'hears no keys') setCovered(false);
    if (message?.says === 'leads to') links.offer(message.address);
    if (message?.says === 'sends') links.offer(message.address, true);
    if (message?.says === 'gives a file') files.take(message.part);
    if (message?.says === 'stores') {
      keep(message.changed);
      tellSamePages.current?.(message.changed);
    }
  };
  return (
    <>
      {(takesKeys || isUsed || isRefused || isOpen) && (
        <Warning text={copy.warning}>
          {isRefused && !takesKeys && (
            <Touchable onPress={allowKeys} style={styles.type}>
              <Text style={[styles.typeText, { color: colors.text }]}>{copy.type}</Text>
            </Touchable>
          )}
        </Warning>
      )}
      <LockedWebView
        key={beginnings}
        ref={view}
        url={BLANK}
        html={page}
        sealed={!isOpen}
        // A phone would keep it a storage that it can't use.
        keptApartAs={Platform.OS === 'web' ? storageName : undefined}
        rights={{ scripts: true }}
        onKeysWanted={takesKeys ? undefined : refuseKeys}
        onPress={noteUse}
        covered={takesKeys ? false : undefined}
        mayOpen={() => false}
        onMessage={receive}
        onError={fail}
        style={styles.page}
      />
      {otherSites.bar}
      {links.bar}
      {files.bar}
    </>
  );
}

/** Stays: whatever the page looks like, above it stands whose it is. */
function Warning({ text, children }: { text: string; children?: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.warning, { backgroundColor: colors.surface, borderBottomColor: colors.border }]}>
      <Ionicons name="warning-outline" size={18} color={colors.warning} />
      <Text accessibilityRole="alert" style={[styles.warningText, { color: colors.text }]}>
        {text}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  // Documents count on white paper.
  page: { flex: 1, alignSelf: 'stretch', backgroundColor: '#fff' },
  warning: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 10,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  type: { minHeight: 44, justifyContent: 'center', marginVertical: -10, marginLeft: 'auto' },
  typeText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  // Beside a long label it would stand in a narrow column.
  warningText: { flexGrow: 1, flexShrink: 1, flexBasis: 180, fontSize: 14, lineHeight: 20 },
});
