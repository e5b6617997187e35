import { t } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';
import { copiedAsync } from '@/platform/screen/haptics';

/** Something was copied, of which at most a small icon shows. */
export function tellCopied() {
  void copiedAsync();
  announce(t('chat.copied'));
}
