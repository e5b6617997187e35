import { t } from '@/i18n/translation';
import { shareText } from '@/platform/system/shareText';
import { useToast } from './ToastProvider';

/** Hands a text to another app. Where there is no way to, it is copied, and that is told. */
export function useShareText() {
  const toast = useToast();
  return (text: string, title: string) =>
    void shareText(text, title).then(
      (way) => way === 'copied' && toast.success(t('chat.copied')),
      // The system has said why, or the user has changed their mind.
      () => {},
    );
}
