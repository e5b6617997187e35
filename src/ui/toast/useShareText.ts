import { t } from '@/i18n/translation';
import { shareText } from '@/platform/system/shareText';
import { useToast } from '@/ui/notices/useToast';

export function useShareText() {
  const toast = useToast();
  return (text: string, title: string) =>
    void shareText(text, title).then(
      (result) => result === 'copied' && toast.success(t('chat.copied')),
      // The user has cancelled, or the system has shown an error.
      () => {},
    );
}
