import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';
import { copiedAsync } from '@/platform/screen/haptics';

export function announceCopied() {
  void copiedAsync();
  announce(t('chat.copied'));
}
