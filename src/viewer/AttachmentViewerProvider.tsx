import { type ReactNode, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isOwnMediaUrl } from '@/api/addresses/mediaAddresses';
import { ensureValidAccessToken } from '@/api/session/tokenLifecycle';
import { useAuth } from '@/auth/AuthProvider';
import { type AttachmentViewer, AttachmentViewerContext } from '@/files/useAttachmentViewer';
import type { PreviewAction, ViewerItem } from '@/files/viewerItem';
import { StableModal } from '@/ui/sheets/StableModal';
import { prepareItem } from './prepareItem';
import { ViewerScreen } from './screen/ViewerScreen';
import { closeViewer, galleryOf, type ViewerGallery, type ViewerStackEntry } from './viewerStack';

const noActions = (): PreviewAction[] => [];

/** Shows files full-screen over everything inside it. */
export function AttachmentViewerProvider({ children }: { children: ReactNode }) {
  const userId = useAuth().user?.id ?? null;
  const [opened, setOpened] = useState<readonly ViewerStackEntry[]>([]);
  const lastId = useRef(0);
  const user = useRef(userId);
  user.current = userId;

  const { viewer, prepare, close } = useMemo(() => {
    const prepare = (item: ViewerItem) => prepareItem(item, noActions);
    const show = (item: ViewerItem, gallery: ViewerGallery | null, onTop = false) => {
      lastId.current += 1;
      const entry: ViewerStackEntry = {
        id: lastId.current,
        userId: user.current,
        item: prepare(item),
        gallery,
        back: { current: null },
      };
      setOpened((stack) => (onTop ? [...stack, entry] : [entry]));
      // Ready by the time the page has slid in.
      if (isOwnMediaUrl(item.sourceUri || item.uri)) void ensureValidAccessToken();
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
      preload() {},
    };
    const close = (id: number) => setOpened((stack) => closeViewer(stack, id));
    return { viewer, prepare, close };
  }, []);

  const stack = opened.filter((entry) => entry.userId === userId);
  const top = stack.at(-1);
  const goBack = () => {
    if (top && !top.back.current?.()) close(top.id);
  };
  return (
    <AttachmentViewerContext value={viewer}>
      {children}
      <StableModal
        visible={top !== undefined}
        transparent
        animationType="none"
        statusBarTranslucent
        navigationBarTranslucent
        onRequestClose={goBack}
      >
        {stack.map((entry) => (
          <View
            key={entry.id}
            aria-hidden={entry !== top}
            importantForAccessibility={entry === top ? 'auto' : 'no-hide-descendants'}
            style={[StyleSheet.absoluteFill, { pointerEvents: entry === top ? 'auto' : 'none' }]}
          >
            <ViewerScreen entry={entry} prepare={prepare} onClose={() => close(entry.id)} />
          </View>
        ))}
      </StableModal>
    </AttachmentViewerContext>
  );
}
