import { appName } from '@/i18n/productNames';
import { useTranslation } from '@/i18n/translation';
import { MessageSharePreview } from '@/render/share-image/MessageSharePreview';
import type { ShareImageItem } from '@/render/share-image/shareItems';
import { useRoom } from '@/rooms/RoomContext';

const NONE: readonly ShareImageItem[] = [];

export function SelectionShareImage() {
  const room = useRoom();
  const { t, i18n } = useTranslation();
  const messages = room.shareImage.use();
  return (
    <MessageSharePreview
      visible={messages !== null}
      messages={messages ?? NONE}
      title={t('chat.shareImageTitle')}
      brand={appName(i18n.language)}
      onClose={() => room.shareImage.set(null)}
    />
  );
}
