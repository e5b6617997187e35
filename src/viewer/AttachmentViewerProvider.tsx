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
import { inertWhile } from '@/ui/layout/inertWhile';
import { useToast } from '@/ui/notices/useToast';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { forgetPreloads, preload } from './preloading/preloadQueue';
import { prepareItem } from './prepareItem';
import type { ViewerScreenProps } from './screen/ViewerScreen';
import { VIEWER_COPY } from './viewerCopy';
import { closeViewer, galleryOf, type ViewerGallery, type ViewerStackEntry } from './viewerStack';

type Props = {
  renderFile: (props: ViewerScreenProps) => ReactNode;
  children: ReactNode;
};

/**
 * Provides `useAttachmentViewer`, which opens files over the whole screen. `viewerTarget` decides how a file
 * is displayed, and `ViewerContent` lists the viewers. Addresses in this folder have no access token:
 * `mediaUrl` adds it when something is loaded.
 */
export function AttachmentViewerProvider({ renderFile, children }: Props) {
  const userId = useAuth().user?.id ?? null;
  const [viewers, setViewers] = useState<readonly ViewerStackEntry[]>([]);
  const lastId = useRef(0);
  const currentUserId = useRef(userId);
  currentUserId.current = userId;
  const toast = useToast();
  const { share: videoShare, card: shareCard } = useVideoShare();

  const lastUserId = useRef(userId);
  useEffect(() => {
    // A nested provider also runs this effect when it mounts, without a change of account.
    if (lastUserId.current === userId) return;
    lastUserId.current = userId;
    forgetPreloads();
    videoShare.close();
  }, [userId, videoShare]);

  const { viewer, prepare, close } = useMemo(() => {
    const prepare = (item: ViewerItem) =>
      prepareItem(item, (stored) =>
        defaultActions(stored, copyNow(VIEWER_COPY), { notify: toast, videoShare }),
      );
    const show = (item: ViewerItem, gallery: ViewerGallery | null, keepsOtherViewers = false) => {
      lastId.current += 1;
      const entry: ViewerStackEntry = {
        id: lastId.current,
        userId: currentUserId.current,
        item: prepare(item),
        gallery,
      };
      setViewers((stack) => (keepsOtherViewers ? [...stack, entry] : [entry]));
      void ensureValidAccessToken();
      // Pictures and videos are loaded by their own views.
      if (!['image', 'video'].includes(entry.item.kind)) preload(item, getUiLanguage());
    };
    const viewer: AttachmentViewer = {
      open(item, { stack = false } = {}) {
        if (item.uri || item.text !== undefined) show(item, null, stack);
      },
      openGallery(items, index) {
        const gallery = galleryOf(items, index);
        const tapped = gallery?.entries[gallery.index];
        if (tapped) show(tapped, gallery);
      },
      preload: (item) => preload(item, getUiLanguage()),
      close: () => setViewers([]),
    };
    const close = (id: number) => setViewers((stack) => closeViewer(stack, id));
    return { viewer, prepare, close };
  }, [toast, videoShare]);

  const stack = viewers.filter((entry) => entry.userId === userId);
  const top = stack.at(-1);
  return (
    <AttachmentViewerContext value={viewer}>
      {children}
      <KeyboardModal
        visible={top !== undefined}
        transparent
        animationType="none"
        accessibilityLabel={top && shownFileName(top.item.name)}
      >
        {stack.map((entry) => (
          <StackedViewer key={entry.id} onTop={entry === top} onBack={() => close(entry.id)}>
            {renderFile({ entry, prepare, onClose: () => close(entry.id) })}
          </StackedViewer>
        ))}
        {top && shareCard}
      </KeyboardModal>
      {/* A video may still be saving after its viewer was closed. The card then appears here. */}
      {!top && shareCard}
    </AttachmentViewerContext>
  );
}

type StackedViewerProps = {
  onTop: boolean;
  onBack: () => void;
  children: ReactNode;
};

function StackedViewer({ onTop, onBack, children }: StackedViewerProps) {
  useBackCloses(true, onBack);
  return (
    <View
      {...inertWhile(!onTop)}
      style={[StyleSheet.absoluteFill, { pointerEvents: onTop ? 'auto' : 'none' }]}
    >
      {children}
    </View>
  );
}
