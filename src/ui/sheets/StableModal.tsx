import { useId, useLayoutEffect, useReducer, useRef } from 'react';
import { Modal, type ModalProps, Platform } from 'react-native';
import { closeTopLayer, useBackCloses } from '@/platform/screen/layers';
import { modalClosing, modalGone, modalOpened, useIsTopModal } from '@/ui/layout/openModals';
import { NoticeFoot } from '@/ui/notices/noticeFoot';
import { usePageGround } from '@/ui/theme/ThemeProvider';
import { ToastLayer } from '@/ui/toast/ToastProvider';
import { ModalBody } from './ModalBody';

/** Android never says that a modal has left the screen; by then it has. */
const GONE_AFTER_MS = 250;

type OwnProps = 'visible' | 'onRequestClose' | 'statusBarTranslucent' | 'navigationBarTranslucent';

export type StableModalProps = Omit<ModalProps, OwnProps> & {
  visible?: boolean;
  onRequestClose?: () => void;
};

/**
 * The base of all modals. It calls the newest handlers and always reports its dismissal, once. The way back asks it to
 * close; without `onRequestClose` that is left to what stands in it.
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
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  const newest = useRef({ visible, onShow, onDismiss });
  useLayoutEffect(() => {
    newest.current = { visible, onShow, onDismiss };
  });

  const reportGone = useRef(() => {
    if (modalGone(id)) newest.current.onDismiss?.();
  }).current;
  const gone = useRef<ReturnType<typeof setTimeout>>(undefined);
  useLayoutEffect(() => {
    if (!visible) return;
    clearTimeout(gone.current);
    modalOpened(id);
    // Also when the owner takes the open modal away: who waits for its end must not wait for ever.
    return () => {
      modalClosing(id);
      gone.current = setTimeout(reportGone, GONE_AFTER_MS);
    };
  }, [visible, id, reportGone]);

  return (
    <Modal
      // A phone's is white, and shows while the keyboard comes and goes.
      backdropColor={usePageGround()}
      {...modal}
      // The whole screen, as the page below: what stands in it keeps clear of the phone's bars by itself.
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      // The browser would go on drawing a closed modal, with whatever its owner has cleared meanwhile.
      animationType={visible ? animationType : 'none'}
      onShow={(event) => {
        // Closed while it was still opening: the platform must hear it again.
        if (!newest.current.visible) drawAgain();
        newest.current.onShow?.(event);
      }}
      onDismiss={reportGone}
      // A browser's Escape comes on the same way without the modal.
      onRequestClose={Platform.OS === 'web' ? undefined : closeTopLayer}
    >
      <ModalBody>
        <NoticeFoot>
          {children}
          {isTop && <ToastLayer />}
        </NoticeFoot>
      </ModalBody>
    </Modal>
  );
}
