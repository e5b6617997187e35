/*
 * Supplies the copy and share actions of the invitation link. Both run through one useAttempt,
 * which gives them a common `busy` flag and error notice. Notices appear only while the page still
 * belongs to the current account.
 */
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { useTranslation } from '@/i18n/translation';
import { copyText } from '@/platform/system/clipboard';
import { shareText } from '@/platform/system/shareText';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';

type InviteLink = { url: string; credits: string; ownerId: string };

export function useInviteLink({ url, credits, ownerId }: InviteLink) {
  const { t } = useTranslation();
  const toast = useToast();
  const isPageCurrent = useIsPageCurrent(ownerId);
  const { busy, attempt } = useAttempt(() => {
    if (isPageCurrent()) toast.show(t('common.error'), 'error');
    return null;
  });
  const announceCopied = () => {
    if (isPageCurrent()) toast.info(t('share.linkCopied'));
  };
  return {
    busy,
    // The notice follows a successful copy only; a rejection goes to the attempt's failure
    // handler.
    copy: () => void attempt(() => copyText(url).then(announceCopied)),
    share: () =>
      void attempt(async () => {
        const message = `${t('invite.shareText', { credits })}\n${url}`;
        // Sharing can end with the text on the clipboard instead, and only then is there a copy to
        // announce.
        if ((await shareText(message, t('invite.title'))) === 'copied') announceCopied();
      }),
  };
}
