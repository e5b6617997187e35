import { useId, useLayoutEffect, useReducer, useRef } from 'react';
import { Modal, type ModalProps, Platform } from 'react-native';
import { closeTopLayer, useBackCloses } from '@/platform/screen/layers';
import { noteAnswered } from '@/ui/controls/meantHere';
import { UnaskedContext, UnreadContext, useUnreadQuestion } from '@/ui/controls/unread';
import { modalClosing, modalGone, modalOpened, useIsTopModal } from '@/ui/layout/openModals';
import { NoticeFoot } from '@/ui/notices/noticeFoot';
import { usePageGround } from '@/ui/theme/ThemeProvider';
import { ToastLayer } from '@/ui/toast/ToastProvider';
import { ModalBody } from './ModalBody';
import { PressGuard } from './PressGuard';
import { useTypedPast } from './typedPast';

/** Android never says that a modal has left the screen; by then it has. */
const GONE_AFTER_MS = 250;

type OwnProps = 'visible' | 'onRequestClose' | 'statusBarTranslucent' | 'navigationBarTranslucent';

export type StableModalProps = Omit<ModalProps, OwnProps> & {
  visible?: boolean;
  onRequestClose?: () => void;
  /**
   * Names what it has come up with by itself, as the id of a question. Then the focus goes to the heading, and for half
   * a second nothing can be pressed: whoever was typing has not read it.
   */
  unasked?: string | null;
};

const nothing = () => {};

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
  unasked = null,
  children,
  ...modal
}: StableModalProps) {
  const id = useId();
  const isTop = useIsTopModal(id);
  const { isUnread, noteTap } = useUnreadQuestion(visible, unasked);
  useTypedPast(visible && unasked !== null, noteTap);
  const close = onRequestClose ?? nothing;
  useBackCloses(visible && onRequestClose !== undefined, isUnread ? nothing : close, useLayoutEffect);
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  const newest = useRef({ visible, onShow, onDismiss, unasked });
  useLayoutEffect(() => {
    newest.current = { visible, onShow, onDismiss, unasked };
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
      if (newest.current.unasked !== null) noteAnswered();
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
          <UnaskedContext value={unasked}>
            <UnreadContext value={isUnread}>{children}</UnreadContext>
          </UnaskedContext>
          {isUnread && <PressGuard onTap={noteTap} />}
          {isTop && <ToastLayer />}
        </NoticeFoot>
      </ModalBody>
    </Modal>
  );
}
