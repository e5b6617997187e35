import type { ReplyErrorKind } from '@/conversations/transcript/chatRow';
import { attachmentErrorKind, modelErrorKind } from '@/i18n/errorWording';
import { readFailure } from '@/lib/failure';
import { isBalanceGate } from './streamEvents';

/** Why there is no reply, as the last event of its stream says, and later its saved message. */
export function replyErrorKind(failure: unknown): ReplyErrorKind {
  if (readFailure(failure).code?.toUpperCase() === 'DEVICE_OFFLINE') return 'device';
  if (isBalanceGate(failure)) return 'balance';
  return modelErrorKind(failure) ?? attachmentErrorKind(failure) ?? 'reply';
}
