import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { createEvent } from '@/lib/event';

type WithdrawnMessage = {
  conversationId: string;
  messageId: string;
  /** Whether the message was withdrawn because the user has stopped the reply. */
  stopped: boolean;
  text?: string;
};

type ReturnedSteers = {
  conversationId: string;
  messageIds: readonly string[];
  stopped: boolean;
  /** By message id. */
  texts?: Readonly<Record<string, string>>;
};

export const USER_MESSAGE_WITHDRAWN_EVENT = createEvent<[WithdrawnMessage]>();
/**
 * A reply ended before it had read these messages, says the account's event stream. The stream of an open chat
 * reports the same only as a `replyEvent`.
 */
export const STEER_RETURNED_EVENT = createEvent<[ReturnedSteers]>();

// The following events are for views beside the chat, such as those of computers and browsers.

export const turnRunning = createEvent<[conversationId: string, userMessageId: string]>();
/** A reply has ended, even if its stream didn't say so. */
export const turnEnded = createEvent<[conversationId: string]>();
export const replyEvent =
  createEvent<[conversationId: string, event: StreamEvent, assistantMessageId?: string]>();
/** The user has changed, so everything known of replies is discarded. */
export const repliesForgotten = createEvent();
