import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { createEvent } from '@/lib/event';

export type WithdrawnMessage = {
  conversationId: string;
  messageId: string;
  /** Taken back by stopping the reply. */
  stopped: boolean;
  /** What it said, for the composer. */
  text?: string;
};

export type ReturnedSteers = {
  conversationId: string;
  messageIds: readonly string[];
  stopped: boolean;
  /** What the messages said, by id. */
  texts?: Readonly<Record<string, string>>;
};

/** Tells the open chat that a message of the user is gone. */
export const USER_MESSAGE_WITHDRAWN_EVENT = createEvent<[WithdrawnMessage]>();
/** Tells the open chat that a reply ended before it took these messages in. */
export const STEER_RETURNED_EVENT = createEvent<[ReturnedSteers]>();

// What follows is for views that show a running reply's work beside the chat, as those of computers and browsers do.

export const turnRunning = createEvent<[conversationId: string, userMessageId: string]>();
/** However the end was learnt: the reply may not have said so itself. */
export const turnEnded = createEvent<[conversationId: string]>();
/** Every event of a reply that is new to this device. */
export const replyEvent =
  createEvent<[conversationId: string, event: StreamEvent, assistantMessageId?: string]>();
/** Another user signed in, or nobody: nothing of the one before may stay. */
export const repliesForgotten = createEvent();
