import { useThread } from '@/conversations/threads/useThread';
import { ShareAccessSheet } from './access/ShareAccessSheet';

type ShareChatSheetProps = {
  visible: boolean;
  conversationId: string;
  /** Null means the whole chat. */
  messageId: string | null;
  withMembers?: boolean;
  onClose: () => void;
};

export const ShareChatSheet = ({ visible, ...chat }: ShareChatSheetProps) =>
  visible && <OpenSheet {...chat} />;

function OpenSheet({
  conversationId,
  messageId,
  withMembers = false,
  onClose,
}: Omit<ShareChatSheetProps, 'visible'>) {
  return (
    <ShareAccessSheet
      subject={{ kind: 'chat', conversationId, messageId, withMembers: withMembers && !messageId }}
      fallbackTitle={useThread(conversationId)?.title}
      onClose={onClose}
    />
  );
}
