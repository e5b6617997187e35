import { takeStream } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { followReply } from '@/chat/reply/followReply';
import { activityOf, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import { activityHasPersistedReply } from './liveRows';

/**
 * Looks whether a reply of the chat runs, and reads on in it. With `force` also when the chat counts as live
 * already: it has lost its stream.
 */
export function resumeLiveReply(chat: OpenChat, { force = false } = {}) {
  if (isNewChat(chat) || chat.streamRef || (chat.liveReply.get() && !force)) return;
  const conversationId = chat.conversationId.get();
  if (isLocalMessagePreparing(conversationId)) return;
  chat.streamRef = followReply(chat, { conversationId, isCurrent: takeStream(chat) });
}

/** A reply may run when the chat opens, begin elsewhere while it is open, or follow at once on the last one. */
export function resumeRunningReplies(chat: OpenChat): () => void {
  const conversationId = chat.conversationId.get();
  const look = () => {
    const activity = activityOf(conversationId);
    if (activity?.phase !== 'streaming' || chat.streamRef || chat.stoppedRef) return;
    if (!activityHasPersistedReply(chat.chatRows.get(), activity)) resumeLiveReply(chat, { force: true });
  };
  resumeLiveReply(chat, { force: chat.seededLiveRef });
  const stops = [subscribeChatActivity(look), chat.liveReply.subscribe(look)];
  return () => {
    for (const stop of stops) stop();
  };
}
