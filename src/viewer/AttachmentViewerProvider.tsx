import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { useAuth } from '@/auth/AuthProvider';
import { defaultActions } from '@/files/saving/defaultActions';
import { useVideoShare } from '@/files/saving/useVideoShare';
import { shownFileName } from '@/files/shownFileName';
import { type AttachmentViewer, AttachmentViewerContext } from '@/files/useAttachmentViewer';
import type { ViewerItem } from '@/files/viewerItem';
import { getUiLanguage } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { useBackCloses } from '@/platform/screen/layers';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { coveredBy } from '@/ui/layout/covered';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useToast } from '@/ui/toast/ToastProvider';
import { forgetPreloads, preload } from './preloading/preloadQueue';
import { prepareItem } from './prepareItem';
import type { ViewerScreenProps } from './screen/ViewerScreen';
import { VIEWER_COPY } from './viewerCopy';
import { closeViewer, galleryOf, type ViewerGallery, type ViewerStackEntry } from './viewerStack';

/** A page mostly needs some 20 ms to say what it stores. One that takes longer does so out of sight. */
const BLINK_MS = 150;
const SPINNER_AFTER_MS = 300;

type Props = {
  drawFile: (props: ViewerScreenProps) => ReactNode;
  children: ReactNode;
};

/** Shows files full-screen over everything inside it. */
export function AttachmentViewerProvider({ drawFile, children }: Props) {
  const userId = useAuth().user?.id ?? null;
  const [opened, setOpened] = useState<readonly ViewerStackEntry[]>([]);
  const lastId = useRef(0);
  const user = useRef(userId);
  user.current = userId;
  const notify = useToast();
  const { colors } = useTheme();
  const { share: videoShare, card: shareCard } = useVideoShare();

  const served = useRef(userId);
  useEffect(() => {
    // A viewer inside another one comes and goes without a new account.
    if (served.current === userId) return;
    served.current = userId;
    forgetPreloads();
    videoShare.close();
  }, [userId, videoShare]);

  const { viewer, prepare, close } = useMemo(() => {
    const prepare = (item: ViewerItem) =>
      prepareItem(item, (stored) => defaultActions(stored, copyNow(VIEWER_COPY), { notify, videoShare }));
    const show = (item: ViewerItem, gallery: ViewerGallery | null, onTop = false) => {
      lastId.current += 1;
      const entry: ViewerStackEntry = {
        id: lastId.current,
        userId: user.current,
        item: prepare(item),
        gallery,
        lastWords: {},
      };
      setOpened((stack) => [...stack.filter(({ isLeaving }) => onTop || isLeaving), entry]);
      // Both go on while the page slides in.
      void ensureValidAccessToken();
      if (!['image', 'video'].includes(entry.item.kind)) preload(item, getUiLanguage());
    };
    const viewer: AttachmentViewer = {
      open(item, { stack = false } = {}) {
        if (item.uri || item.text !== undefined) show(item, null, stack);
      },
      openGallery(items, index) {
        const gallery = galleryOf(items, index);
        const first = gallery?.entries[gallery.index];
        if (first) show(first, gallery);
      },
      preload: (item) => preload(item, getUiLanguage()),
      close: () => setOpened([]),
    };
    const close = async (closed: ViewerStackEntry) => {
      const { id, lastWords } = closed;
      if (!lastWords.say) return setOpened((stack) => closeViewer(stack, id));
      const leaving = { ...closed, isLeaving: true };
      const hide = () => setOpened((stack) => stack.map((entry) => (entry.id === id ? leaving : entry)));
      const blink = setTimeout(hide, BLINK_MS);
      await lastWords.say();
      clearTimeout(blink);
      setOpened((stack) => stack.filter((entry) => entry.id !== id));
    };
    return { viewer, prepare, close };
  }, [notify, videoShare]);

  const stack = opened.filter((entry) => entry.userId === userId);
  const top = stack.findLast(({ isLeaving }) => !isLeaving);
  return (
    <AttachmentViewerContext value={viewer}>
      {children}
      <KeyboardModal
        visible={stack.length > 0}
        transparent
        animationType="none"
        accessibilityLabel={top && shownFileName(top.item.name)}
      >
        {stack.map((entry) => (
          <StackedViewer
            key={entry.id}
            onTop={entry === top}
            isLeaving={entry.isLeaving}
            onBack={() => (entry.lastWords.ask ? entry.lastWords.ask() : void close(entry))}
          >
            {drawFile({ entry, prepare, onClose: () => void close(entry) })}
          </StackedViewer>
        ))}
        {!top && (
          <LateSpinner
            after={SPINNER_AFTER_MS}
            style={[styles.spinner, { backgroundColor: colors.surface }]}
          />
        )}
        {top && shareCard}
      </KeyboardModal>
      {/* Saving may end after the viewer was closed. */}
      {!top && shareCard}
    </AttachmentViewerContext>
  );
}

type StackedViewerProps = {
  onTop: boolean;
  isLeaving?: boolean;
  onBack: () => void;
  children: ReactNode;
};

function StackedViewer({ onTop, isLeaving = false, onBack, children }: StackedViewerProps) {
  useBackCloses(!isLeaving, onBack);
  return (
    <View
      {...coveredBy(!onTop)}
      style={[
        StyleSheet.absoluteFill,
        { pointerEvents: onTop ? 'auto' : 'none', opacity: isLeaving ? 0 : 1 },
      ]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ spinner: { margin: 'auto', padding: 12, borderRadius: 24 } });
