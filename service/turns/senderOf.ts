import type { Message } from '../chats/state';
import { isRecord, textOf } from '../core/http';

/** Who wrote a message in a chat with members; empty in all other chats. */
export const senderOf = ({ metadata: { sender } }: Message): string =>
  isRecord(sender) ? textOf(sender.user_id) : '';
