import { useId, useLayoutEffect, useReducer, useRef } from 'react';
import { Modal, type ModalProps } from 'react-native';
import { ToastLayer } from '@/ui/toast/ToastProvider';
import { ModalBody } from './ModalBody';
import { modalClosing, modalGone, modalOpened, useIsTopModal } from './openModals';

/** Android never says that a modal has left the screen; by then it has. */
const GONE_AFTER_MS = 250;

export type StableModalProps = Omit<ModalProps, 'visible'> & { visible?: boolean };

/** The base of all modals. It calls the newest handlers and always reports its dismissal, once. */
export function StableModal({
  visible = true,
  animationType,
  onShow,
  onDismiss,
  children,
  ...modal
}: StableModalProps) {
  const id = useId();
  const isTop = useIsTopModal(id);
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
      {...modal}
      visible={visible}
      // The browser would go on drawing a closed modal, with whatever its owner has cleared meanwhile.
      animationType={visible ? animationType : 'none'}
      onShow={(event) => {
        // Closed while it was still opening: the platform must hear it again.
        if (!newest.current.visible) drawAgain();
        newest.current.onShow?.(event);
      }}
      onDismiss={reportGone}
    >
      <ModalBody>
        {children}
        {isTop && <ToastLayer />}
      </ModalBody>
    </Modal>
  );
}
