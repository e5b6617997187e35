import { useIncognito } from '@/chat/conversation/incognitoChat';
import { useChat } from '@/chat/state/ChatContext';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { appName } from '@/i18n/productNames';
import { useTranslation } from '@/i18n/translation';
import { MessageSharePreview } from '@/render/share-image/MessageSharePreview';
import type { ShareImageItem } from '@/render/share-image/shareItems';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { ShareChatSheet } from '@/sharing/ShareChatSheet';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';

const NONE: readonly ShareImageItem[] = [];

/** Shows selected messages as a picture to share. A single reply can also be shared as a link. */
export function SharePicture() {
  const chat = useChat();
  const { sharePreview, sharedReplyId } = chat;
  const { t, i18n } = useTranslation();
  const preview = sharePreview.use();
  const sharedId = sharedReplyId.use();
  const conversationId = chat.conversationId.use();
  const isGuest = chat.memberRole.use(isGuestRole);
  const isIncognito = useIncognito(chat);
  const replyId = preview?.replyId;
  const hasLink = replyId && conversationId !== NEW_CHAT && !isGuest && !isIncognito;

  const close = () => sharePreview.set(null);
  const shareLink = () => {
    if (!replyId) return;
    close();
    afterSheetClose(() => sharedReplyId.set(chat.savedMessageIds.get(replyId) ?? replyId));
  };
  return (
    <>
      <MessageSharePreview
        visible={preview !== null}
        messages={preview?.items ?? NONE}
        date={preview?.date}
        title={t('chat.shareImageTitle')}
        brand={appName(i18n.language)}
        linkLabel={t('chat.shareLinkBtn')}
        onShareLink={hasLink ? shareLink : undefined}
        onClose={close}
      />
      <ShareChatSheet
        visible={sharedId !== null}
        conversationId={conversationId}
        messageId={sharedId}
        onClose={() => sharedReplyId.set(null)}
      />
    </>
  );
}
