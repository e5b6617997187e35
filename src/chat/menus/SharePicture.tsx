import { useChat } from '@/chat/ChatContext';
import { appName } from '@/i18n/productNames';
import { useTranslation } from '@/i18n/translation';
import { MessageSharePreview } from '@/render/steps/share-image/MessageSharePreview';
import type { ShareImageItem } from '@/render/steps/share-image/shareItems';

const NONE: readonly ShareImageItem[] = [];

/** The picked messages as a picture. */
export function SharePicture() {
  const { sharePreview } = useChat();
  const { t, i18n } = useTranslation();
  const preview = sharePreview.use();
  return (
    <MessageSharePreview
      visible={preview !== null}
      messages={preview?.items ?? NONE}
      date={preview?.date}
      title={t('chat.shareImageTitle')}
      brand={appName(i18n.language)}
      onClose={() => sharePreview.set(null)}
    />
  );
}
