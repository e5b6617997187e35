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
  /** A reply was running when it was sent. */
  wasLive: boolean;
  /** The first message of the chat. */
  isFirst: boolean;
  /** Whether the chat is still on this screen. */
  isShown: () => boolean;
};
