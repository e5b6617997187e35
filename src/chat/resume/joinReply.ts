import type { StreamingStatus } from '@/api/endpoints/chat/replyControl';
import { readNewestPage } from '@/chat/history/historyPages';
import { readBrowserSignIn } from '@/chat/live/browserSignIns';
import { setLive } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { botSender } from '@/chat/reply/botTurns';
import { flushStreamChunks } from '@/chat/reply/deltaBuffer';
import { replyInState } from '@/conversations/reply/replyAfter';
import { receiveApprovalPrompts } from '@/conversations/turns/localToolConfirms';
import { turnState } from '@/conversations/turns/streamEvents';
import { type RunningReply, withRunningReply } from './joinRow';
import { showUnderLiveRows } from './reconcileHistory';

/** Puts a running reply on screen. Whether there is anything to follow: it may have ended already. */
export function showRunningReply(chat: OpenChat, reply: RunningReply): boolean {
  flushStreamChunks(chat);
  const { rows, id } = withRunningReply(chat.chatRows.get(), reply, chat.liveRowId);
  if (id === null) return false;
  chat.liveRowId = id;
  chat.chatRows.set(rows);
  setLive(chat, true);
  return true;
}

/** Brings the rows up to a running reply, before its stream goes on. */
export async function joinReply(chat: OpenChat, status: StreamingStatus, isCurrent: () => boolean) {
  const root = status.root_user_message_id || status.last_user_message?.id || undefined;
  if (root && !chat.chatRows.get().some(({ id }) => id === root)) {
    const history = await readNewestPage(chat).catch(() => null);
    if (!isCurrent()) return;
    if (history) showUnderLiveRows(chat, history, root);
  }

  const { metadata, ai_message_id: savedId, session_id: sessionId, started_at: startedAt } = status;
  const state = turnState(status) ?? {};
  chat.stopped = false;
  receiveApprovalPrompts(chat.conversationId.get(), state);
  void readBrowserSignIn(chat);
  showRunningReply(chat, { reply: replyInState({}, state), root, savedId, sessionId, metadata, startedAt });
  const bot = status.replying_bot;
  if (bot && chat.liveRowId) {
    chat.replyingBot.set({ id: bot.id ?? '', name: bot.name ?? '', color: bot.color });
    chat.botTurn = { id: chat.liveRowId, sender: botSender(bot), ended: false };
  }
}
