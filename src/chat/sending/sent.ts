import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';

/** A message whose row stands in the transcript, on its way to the server. */
export type Sent = {
  message: OutboxRow;
  conversationId: string;
  outbox: Outbox;
  /** It lies in the outbox: whatever happens now, its text is kept. */
  stored: Promise<boolean>;
  replyRowId: string;
  /** It comes from the outbox: then that is where it goes back to. */
  isQueued: boolean;
  continueReply: boolean;
  /** A reply was running when it was sent. */
  wasLive: boolean;
  /** The first message of its chat. */
  isFirst: boolean;
  /** The chat is still on this screen. */
  isShown: () => boolean;
};
