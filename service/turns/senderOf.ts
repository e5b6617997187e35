import type { Message } from '../chats/state';
import { isRecord, textOf } from '../core/http';

/** The author of a message in a shared chat; empty in all others. */
export const senderOf = ({ metadata: { sender } }: Message): string =>
  isRecord(sender) ? textOf(sender.user_id) : '';
