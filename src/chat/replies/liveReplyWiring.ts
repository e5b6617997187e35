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

export function keepLiveCaches(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  noteChatOpened(id);
  const keepRows = () => liveTranscript.set(id, chat.chatRows.get().slice(-LIVE_TRANSCRIPT_LIMIT));
  const keepMark = () => (isLive(chat) ? touchLiveStream(id) : dropLiveStream(id));
  keepMark();
  return combineUnsubscribes(chat.chatRows.subscribe(keepRows), onLiveChange(chat, keepMark));
}

export const leaveStream = (chat: OpenChat) => () => {
  chat.run.get().reading?.abandon();
  forgetReading(chat);
  dropStreamedText(chat);
};

export function refreshMadeFiles(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  return onLiveChange(chat, () => {
    void queryClient.invalidateQueries({ queryKey: conversationMediaKey(id) });
    if (!isLive(chat)) refreshConversationFiles(id);
  });
}
