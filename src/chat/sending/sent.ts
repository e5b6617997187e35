import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';

export type Sent = {
  message: OutboxRow;
  conversationId: string;
  outbox: Outbox;
  /** Resolves to true once the message is stored in the outbox. */
  stored: Promise<boolean>;
  replyRowId: string;
  isQueued: boolean;
  continueReply: boolean;
  wasLive: boolean;
  isFirst: boolean;
  isShown: () => boolean;
};
