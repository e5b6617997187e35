import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { dropStreamChunks } from '@/chat/reply/deltaBuffer';
import {
  dropLiveStream,
  LIVE_TRANSCRIPT_LIMIT,
  liveTranscript,
  touchLiveStream,
} from '@/conversations/transcript/recentChatCaches';
import { refreshConversationFiles } from '@/files/cards/useConversationFiles';
import { conversationMediaKey } from '@/render/media/conversationMedia';

/** The rows of the chat are at hand when it opens again, and others know whether its reply runs. */
export function keepLiveCaches(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  const keepRows = () => liveTranscript.set(id, chat.chatRows.get().slice(-LIVE_TRANSCRIPT_LIMIT));
  const keepMark = () => (chat.liveReply.get() ? touchLiveStream(id) : dropLiveStream(id));
  keepMark();
  const stops = [chat.chatRows.subscribe(keepRows), chat.liveReply.subscribe(keepMark)];
  return () => {
    for (const stop of stops) stop();
  };
}

/** The reply goes on at the server; this screen no longer listens. */
export const leaveStream = (chat: OpenChat) => () => {
  chat.stream?.abandon();
  chat.stream = null;
  dropStreamChunks(chat);
};

/** The pictures and files that a reply makes are listed elsewhere too: while it runs, and once it has ended. */
export function refreshMadeFiles(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  return chat.liveReply.subscribe(() => {
    void queryClient.invalidateQueries({ queryKey: conversationMediaKey(id) });
    if (!chat.liveReply.get()) refreshConversationFiles(id);
  });
}
