import type { ChatRow } from '@/conversations/transcript/chatRow';
import { type EventOf, isBalanceGate, siteNotice } from '@/conversations/turns/streamEvents';
import { attachmentErrorKind, modelErrorKind } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';

export type ReplyFailure = Pick<ChatRow, 'errorKind' | 'errorMessage'>;

/** What an error event says about the reply, for its row. */
export function replyFailure(event: EventOf<'error'>): ReplyFailure {
  const notice = siteNotice(event);
  if (notice) {
    const needsConsent = notice.code === 'CROSS_SITE_CONSENT_REQUIRED';
    return { errorKind: needsConsent ? 'site_consent' : 'site', errorMessage: notice.text };
  }
  if (event.code === 'DEVICE_OFFLINE' || event.error_code === 'DEVICE_OFFLINE') {
    return {
      errorKind: 'device',
      errorMessage: event.message || event.content || t('chat.localDeviceOffline'),
    };
  }
  if (isBalanceGate(event)) return { errorKind: 'balance' };
  return { errorKind: modelErrorKind(event) ?? attachmentErrorKind(event) ?? 'reply' };
}

/** How a connection ended without the reply: the server couldn't be reached, or something went wrong there. */
export const connectionFailure = (message: string | null): ReplyFailure => ({
  errorKind: /could not reach|connection lost|network error|timed out/i.test(message ?? '')
    ? 'network'
    : 'reply',
});
