import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { readRun } from '@/chat/state/run';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { followReply } from './followReply';

/** So long after a turn nothing is looked for on mere suspicion. */
const QUIET_MS = 20_000;

/**
 * Looks whether a reply of the chat runs, and reads on in it. With `force` also when the chat counts as live already:
 * it has no stream. `periodic`: nothing speaks for a running reply.
 */
export function resumeLiveReply(chat: OpenChat, { force = false, periodic = false } = {}) {
  const { isLive, reading, endedAt } = chat.run.get();
  if (isNewChat(chat) || reading || (isLive && !force)) return;
  const conversationId = chat.conversationId.get();
  if (isLocalMessagePreparing(conversationId)) return;
  if (periodic && Date.now() - endedAt < QUIET_MS) return;
  readRun(chat, (isCurrent) => followReply(chat, { conversationId, isCurrent }));
}
