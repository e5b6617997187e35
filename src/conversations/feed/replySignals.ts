import { createSignal } from '@/lib/signal';
import type { StreamEvent } from '../turns/streamEvents';

/** For what shows a running reply's work beside the chat, as the views of computers and browsers do. */

export const turnRunning = createSignal<[conversationId: string, userMessageId: string]>();
export const turnEnded = createSignal<[conversationId: string]>();
/** Every event of a reply that is new to this device. */
export const replyEvent =
  createSignal<[conversationId: string, event: StreamEvent, assistantMessageId?: string]>();
/** Another user signed in, or nobody: nothing of the one before may stay. */
export const repliesForgotten = createSignal();
