import { useContext, useId, useLayoutEffect, useReducer, useRef } from 'react';
import { Modal, type ModalProps, Platform } from 'react-native';
import { closeTopLayer, PageInFront, useBackCloses } from '@/platform/screen/layers';
import { modalClosing, modalGone, modalOpened, setModalCovered, useIsTopModal } from '@/ui/layout/openModals';
import { ToastOffsetScope } from '@/ui/notices/toastOffset';
import { usePageBackground } from '@/ui/theme/ThemeProvider';
import { ToastLayer } from '@/ui/toast/ToastProvider';
import { ModalBody } from './ModalBody';

/** Android doesn't report when a modal has disappeared. After this time, the modal is gone. */
const GONE_AFTER_MS = 250;

type OwnProps = 'visible' | 'onRequestClose' | 'statusBarTranslucent' | 'navigationBarTranslucent';

export type StableModalProps = Omit<ModalProps, OwnProps> & {
  visible?: boolean;
  onRequestClose?: () => void;
};

/**
 * The base of all modals. Unlike React Native's own, calls `onDismiss` on Android, too. Without
 * `onRequestClose`, the back button is left to the content.
 */
export function StableModal({
  visible = true,
  animationType,
  onShow,
  onDismiss,
  onRequestClose,
  children,
  ...modal
}: StableModalProps) {
  const id = useId();
  const isTop = useIsTopModal(id);
  useBackCloses(visible && onRequestClose !== undefined, () => onRequestClose?.(), useLayoutEffect);
  const [, renderAgain] = useReducer((count: number) => count + 1, 0);
  const latest = useRef({ visible, onShow, onDismiss });
  useLayoutEffect(() => {
    latest.current = { visible, onShow, onDismiss };
  });

  const reportGone = useRef(() => {
    if (modalGone(id)) latest.current.onDismiss?.();
  }).current;
  const goneTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useLayoutEffect(() => {
    if (!visible) return;
    clearTimeout(goneTimer.current);
    modalOpened(id);
    // Also runs if the parent unmounts an open modal: steps of `whenModalsAreGone` must go on.
    return () => {
      modalClosing(id);
      goneTimer.current = setTimeout(reportGone, GONE_AFTER_MS);
    };
  }, [visible, id, reportGone]);
  const isCovered = !useContext(PageInFront);
  useLayoutEffect(() => {
    if (visible) setModalCovered(id, isCovered);
  }, [visible, id, isCovered]);

  return (
    <Modal
      // The default is white, which flashes while the keyboard opens and closes.
      backdropColor={usePageBackground()}
      {...modal}
      // Covers the whole screen, like the page below. The content respects the safe areas itself.
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      // Browsers would keep drawing the content during the closing animation, after the parent has cleared
      // its data.
      animationType={visible ? animationType : 'none'}
      onShow={(event) => {
        // Android ignores a modal that is closed while it still opens, so `visible` has to be sent again.
        if (!latest.current.visible) renderAgain();
        latest.current.onShow?.(event);
      }}
      onDismiss={reportGone}
      // In browsers, Escape reaches `closeTopLayer` without the modal.
      onRequestClose={Platform.OS === 'web' ? undefined : closeTopLayer}
    >
      <ModalBody>
        <ToastOffsetScope>
          {children}
          {isTop && <ToastLayer />}
        </ToastOffsetScope>
      </ModalBody>
    </Modal>
  );
}
