import { noteChatOpened } from '@/cache/forgottenChats';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { forgetReading, isLive, onLiveChange } from '@/chat/state/run';
import { dropStreamedText } from '@/chat/state/streamedText';
import {
  dropLiveStream,
  LIVE_TRANSCRIPT_LIMIT,
  liveTranscript,
  touchLiveStream,
} from '@/conversations/transcript/recentChatCaches';
import { refreshConversationFiles } from '@/files/chat-files/useConversationFiles';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { conversationMediaKey } from '@/render/media/conversationMedia';

/** Keeps the rows of a chat, so that it shows them at once when it is opened again. */
export function cacheLiveRows(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  noteChatOpened(id);
  const cacheRows = () => liveTranscript.set(id, chat.chatRows.get().slice(-LIVE_TRANSCRIPT_LIMIT));
  const markLiveStream = () => (isLive(chat) ? touchLiveStream(id) : dropLiveStream(id));
  markLiveStream();
  return combineUnsubscribes(chat.chatRows.subscribe(cacheRows), onLiveChange(chat, markLiveStream));
}

/** When the chat closes, stops reading its running reply, which goes on at the server. */
export function abandonStreamOnLeaving(chat: OpenChat): () => void {
  return () => {
    chat.run.get().reading?.abandon();
    forgetReading(chat);
    dropStreamedText(chat);
  };
}

export function refreshFilesAfterReply(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  return onLiveChange(chat, () => {
    void queryClient.invalidateQueries({ queryKey: conversationMediaKey(id) });
    if (!isLive(chat)) refreshConversationFiles(id);
  });
}
