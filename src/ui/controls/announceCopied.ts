import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';
import { copiedAsync } from '@/platform/screen/haptics';

/** Gives feedback after copying: the only visible sign is a small icon. */
export function announceCopied() {
  void copiedAsync();
  announce(t('chat.copied'));
}
