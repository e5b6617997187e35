import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';

/** A message that is being sent and has a row in the transcript. */
export type Sent = {
  message: OutboxRow;
  conversationId: string;
  outbox: Outbox;
  /** Resolves to true once the message is stored in the outbox. */
  stored: Promise<boolean>;
  replyRowId: string;
  /** The message came from the outbox, and returns there on failure. */
  isQueued: boolean;
  continueReply: boolean;
  /** Whether a reply was running when the message was sent. */
  wasLive: boolean;
  isFirst: boolean;
  isShown: () => boolean;
};
