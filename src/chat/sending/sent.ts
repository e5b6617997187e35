import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';

export type Sent = {
  message: OutboxRow;
  conversationId: string;
  outbox: Outbox;
  stored: Promise<boolean>;
  replyRowId: string;
  isQueued: boolean;
  continueReply: boolean;
  wasLive: boolean;
  isFirst: boolean;
  isShown: () => boolean;
};
