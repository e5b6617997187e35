import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { readNewestPage } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { joinReply } from '@/chat/resume/joinReply';
import { rowById } from '@/chat/transcript/rowChanges';
import { activityOf } from '@/conversations/activity/activityStore';
import { resumeBaseOf } from '@/conversations/reply/replyContent';
import {
  type ReplyReader,
  type ReplyReading,
  type ReplyRequest,
  readReply,
} from '@/conversations/turns/readReply';
import { endReply } from './closeStream';
import { consumeEvent } from './consumeEvent';
import { flushStreamChunks } from './deltaBuffer';
import { replyFailure } from './replyErrors';
import type { Turn } from './startStream';

/** What the chat shows of the running reply: nobody has to send that again. */
export function liveResumeBase(chat: OpenChat): ResumeBase | undefined {
  flushStreamChunks(chat);
  const row = rowById(chat.chatRows.get(), chat.liveRowId);
  if (row && !row.persisted) return resumeBaseOf(row);
  const activity = activityOf(chat.conversationId.get());
  return activity?.isStreaming ? resumeBaseOf(activity.reply) : undefined;
}

type Following = {
  conversationId: string;
  /** What is told after this has ended changes nothing here. */
  isCurrent: () => boolean;
  turn?: Turn;
};

/** Shows a reply to its end: that of a message which goes out now, or one that runs already. */
export function followReply(
  chat: OpenChat,
  { conversationId, isCurrent, turn }: Following,
  request?: ReplyRequest,
): ReplyReading {
  const reader: ReplyReader = {
    conversationId,
    streamKey: chat.streamKey,
    shown: () => (isCurrent() ? liveResumeBase(chat) : undefined),
    expects: () => isCurrent() && chat.liveReply.get(),
    isExplained: (error) => replyFailure(error).errorKind !== 'reply',
    async onRunning(status) {
      if (isCurrent()) await joinReply(chat, status, isCurrent);
    },
    onEvent(event) {
      if (isCurrent() && chat.liveRowId) consumeEvent(chat, chat.liveRowId, event);
    },
    onEnd(end) {
      if (isCurrent()) endReply(chat, end, turn);
    },
    readHistory: () => readNewestPage(chat),
  };
  return readReply(reader, request);
}
