import { replyErrorKind } from '@/conversations/reply/replyErrorKind';
import { type EventOf, siteNotice } from '@/conversations/reply/streamEvents';
import type { ChatRow } from '@/conversations/transcript/chatRow';

export type ReplyFailure = Pick<ChatRow, 'errorKind' | 'errorMessage'>;

/** What an error event says about the reply, for its row. */
export function replyFailure(event: EventOf<'error'>): ReplyFailure {
  const notice = siteNotice(event);
  if (notice) {
    const needsConsent = notice.code === 'CROSS_SITE_CONSENT_REQUIRED';
    return { errorKind: needsConsent ? 'site_consent' : 'site', errorMessage: notice.text };
  }
  const errorKind = replyErrorKind(event);
  if (errorKind !== 'device') return { errorKind };
  return { errorKind, errorMessage: event.message || event.content || undefined };
}

/** How a connection ended without the reply: the server couldn't be reached, or something went wrong there. */
export const connectionFailure = (message: string | null): ReplyFailure => ({
  errorKind: /could not reach|connection lost|network error|timed out/i.test(message ?? '')
    ? 'network'
    : 'reply',
});
