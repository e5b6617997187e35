import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { readRun } from '@/chat/state/run';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { followReply } from './followReply';

/** Periodic checks pause for this long after a turn. */
const QUIET_MS = 20_000;

/**
 * Looks for a running reply of the chat and reads it. `force`: also if the chat counts as live but has no stream.
 * `periodic`: a routine check, without a sign that a reply is running.
 */
export function resumeLiveReply(chat: OpenChat, { force = false, periodic = false } = {}) {
  const { isLive, reading, endedAt } = chat.run.get();
  if (isNewChat(chat) || reading || (isLive && !force)) return;
  const conversationId = chat.conversationId.get();
  if (isLocalMessagePreparing(conversationId)) return;
  if (periodic && Date.now() - endedAt < QUIET_MS) return;
  readRun(chat, (isCurrent) => followReply(chat, { conversationId, isCurrent }));
}
