import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { readNewestPage } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { flushStreamedText, rowById } from '@/chat/state/rowChanges';
import { isLive } from '@/chat/state/run';
import { activityOf } from '@/conversations/activity/activityStore';
import { resumeBaseOf } from '@/conversations/reply/replyContent';
import { replyFailure } from '@/conversations/reply/replyFailure';
import { memoize } from '@/lib/memoize';
import { consumeEvent } from './consumeEvent';
import { endReply } from './endReply';
import { joinReply } from './joinReply';
import {
  type ReplyReader,
  type ReplyReading,
  type ReplyRequest,
  readReplyAcrossCuts,
} from './readReplyAcrossCuts';
import type { TurnRequest } from './startReply';

/** The server closes a screen's older stream when a new one opens with the same key. */
const streamKey = memoize(
  (_: OpenChat) => `j${Date.now().toString(36)}${Math.random().toString(36).slice(2, 10)}`,
);

/** What the chat already shows of the running reply, so that the server sends only the rest. */
export function liveResumeBase(chat: OpenChat): ResumeBase | undefined {
  const row = rowById(flushStreamedText(chat), chat.run.get().rowId);
  if (row && !row.persisted) return resumeBaseOf(row);
  const activity = activityOf(chat.conversationId.get());
  return activity?.isStreaming ? resumeBaseOf(activity.reply) : undefined;
}

type Following = {
  conversationId: string;
  isCurrent: () => boolean;
  turn?: TurnRequest;
};

/**
 * Reads a reply and shows it, whether it is requested now or already running. Later, saved messages replace
 * the live rows (`reconcileHistory`).
 */
export function followReply(
  chat: OpenChat,
  { conversationId, isCurrent, turn }: Following,
  request?: ReplyRequest,
): ReplyReading {
  const reader: ReplyReader = {
    conversationId,
    streamKey: streamKey(chat),
    resumeBase: () => (isCurrent() ? liveResumeBase(chat) : undefined),
    expectsReply: () => isCurrent() && isLive(chat),
    isAccepted: () => isCurrent() && chat.run.get().isAccepted,
    statesReason: (error) => replyFailure(error).errorKind !== 'reply',
    readHistory: () => readNewestPage(chat),
    async onRunning(status) {
      if (isCurrent()) await joinReply(chat, status, isCurrent);
    },
    onEvent(event) {
      if (isCurrent()) consumeEvent(chat, event);
    },
    onEnd(end) {
      if (isCurrent()) endReply(chat, end, turn);
    },
  };
  return readReplyAcrossCuts(reader, request);
}
