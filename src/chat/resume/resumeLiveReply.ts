import { takeStream } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { followReply } from '@/chat/reply/followReply';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';

/** So long after a turn nothing is looked for on mere suspicion. */
const QUIET_MS = 20_000;

/**
 * Looks whether a reply of the chat runs, and reads on in it. With `force` also when the chat counts as live already:
 * it has no stream. `periodic`: nothing speaks for a running reply.
 */
export function resumeLiveReply(chat: OpenChat, { force = false, periodic = false } = {}) {
  if (isNewChat(chat) || chat.stream || (chat.liveReply.get() && !force)) return;
  const conversationId = chat.conversationId.get();
  if (isLocalMessagePreparing(conversationId)) return;
  if (periodic && Date.now() - chat.lastSettleAt < QUIET_MS) return;
  chat.stream = followReply(chat, { conversationId, isCurrent: takeStream(chat) });
}
