import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { startReading } from '@/chat/state/run';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { followReply } from './followReply';

/** For this long after a reply, routine checks are skipped. */
const QUIET_MS = 20_000;

/**
 * Asks the server whether a reply is running, and shows it. `force` also asks if the chat counts as replying
 * but has no stream. `periodic` marks a routine check, which is skipped right after a reply.
 */
export function resumeLiveReply(chat: OpenChat, { force = false, periodic = false } = {}) {
  const { isLive, reading, endedAt } = chat.run.get();
  if (isNewChat(chat) || reading || (isLive && !force)) return;
  const conversationId = chat.conversationId.get();
  if (isLocalMessagePreparing(conversationId)) return;
  if (periodic && Date.now() - endedAt < QUIET_MS) return;
  startReading(chat, (isCurrent) => followReply(chat, { conversationId, isCurrent }));
}
