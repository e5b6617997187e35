import type { Outbox, OutboxRow } from '@/cache/outbox/outboxStore';

/** A message that is on screen and on its way to the server. */
export type SentMessage = {
  message: OutboxRow;
  conversationId: string;
  outbox: Outbox;
  /** Resolves to whether the outbox has the message. */
  stored: Promise<boolean>;
  /** The row in which the reply will appear. */
  replyRowId: string;
  /** Whether the message had waited in the outbox. */
  fromQueue: boolean;
  /** The message isn't shown: it only makes an interrupted reply continue. */
  continueReply: boolean;
  /** Whether a reply was running, which then receives the message. */
  wasLive: boolean;
  /** Whether this is the first message of the chat. */
  isFirst: boolean;
  /** Whether the screen still shows the same chat. */
  isShown: () => boolean;
};
