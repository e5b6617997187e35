/*
 * Turns a failure of unknown shape into the error fields of a chat row. The first match decides,
 * from site notices through an offline device and the balance to errors of the model or an
 * attachment; the rest become "reply".
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { attachmentErrorKind, modelErrorKind } from '@/i18n/errorWording';
import { readFailure } from '@/lib/failure';
import { isRecord } from '@/lib/isRecord';
import { text } from '@/lib/readers';
import { isBalanceGate, siteNotice } from './streamEvents';

export type ReplyFailure = Pick<ChatRow, 'errorKind' | 'errorMessage'>;

export function replyFailure(failure: unknown): ReplyFailure {
  const notice = siteNotice(failure);
  if (notice) {
    const needsConsent = notice.code === 'CROSS_SITE_CONSENT_REQUIRED';
    return { errorKind: needsConsent ? 'site_consent' : 'site', errorMessage: notice.text };
  }
  if (readFailure(failure).code?.toUpperCase() === 'DEVICE_OFFLINE') {
    // A failure that isn't a record has no message, and an empty one becomes undefined.
    const { message, content } = isRecord(failure) ? failure : {};
    return { errorKind: 'device', errorMessage: text(message) || text(content) || undefined };
  }
  if (isBalanceGate(failure)) return { errorKind: 'balance' };
  return { errorKind: modelErrorKind(failure) ?? attachmentErrorKind(failure) ?? 'reply' };
}

/**
 * Judges by the wording alone: "Request timed out" gives "network", and null gives "reply".
 */
export const connectionFailure = (message: string | null): ReplyFailure => ({
  errorKind: /could not reach|connection lost|network error|timed out/i.test(message ?? '')
    ? 'network'
    : 'reply',
});
