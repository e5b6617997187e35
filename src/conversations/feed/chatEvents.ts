import { createSignal } from '@/lib/signal';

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
export const USER_MESSAGE_WITHDRAWN_EVENT = createSignal<[WithdrawnMessage]>();
/** Tells the open chat that a reply ended before it took these messages in. */
export const STEER_RETURNED_EVENT = createSignal<[ReturnedSteers]>();
