import type { StreamingStatus } from '@/api/endpoints/chat/replyControl';
import { refreshBrowserSignIns } from '@/chat/asks/browserSignIns';
import { readNewestPage } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { changeRows, flushStreamedText, rowById } from '@/chat/state/rowChanges';
import { type BotTurn, joinRun } from '@/chat/state/run';
import { receiveApprovalPrompts } from '@/conversations/approvals/pendingApprovals';
import { replyInState } from '@/conversations/reply/replyAfter';
import { turnState } from '@/conversations/reply/streamEvents';
import { botSender } from './botTurns';
import { showUnderLiveRows } from './reconcileHistory';
import { type RunningReply, withRunningReply } from './runningReplyRow';

export function showRunningReply(chat: OpenChat, reply: RunningReply, bot: BotTurn | null) {
  const { rows, id } = withRunningReply(flushStreamedText(chat), reply, chat.run.get().rowId);
  if (id === null) return;
  changeRows(chat, () => rows);
  joinRun(chat, id, bot);
}

/** Shows a running reply as the server describes it, below its question, which may have to be loaded first. */
export async function joinReply(chat: OpenChat, status: StreamingStatus, isCurrent: () => boolean) {
  const root = status.root_user_message_id || status.last_user_message?.id || undefined;
  const { rowId: previousId } = chat.run.get();
  async function showHistory() {
    const history = await readNewestPage(chat).catch(() => null);
    if (history && isCurrent()) showUnderLiveRows(chat, history, root);
  }
  if (root && !rowById(chat.chatRows.get(), root)) await showHistory();
  if (!isCurrent()) return;

  const { metadata, ai_message_id: savedId, session_id: sessionId, started_at: startedAt } = status;
  const state = turnState(status) ?? {};
  receiveApprovalPrompts(chat.conversationId.get(), state);
  void refreshBrowserSignIns(chat);
  const { bot } = chat.run.get();
  const runningBot = bot?.ended ? null : bot;
  const replying = status.replying_bot;
  showRunningReply(
    chat,
    { content: replyInState({}, state), root, savedId, sessionId, metadata, startedAt },
    replying ? { sender: botSender(replying), ended: false } : runningBot,
  );
  // The previous reply ended unnoticed, so its row shows only the text that had arrived until then.
  const previous = rowById(chat.chatRows.get(), previousId);
  if (previous && !previous.persisted && previousId !== chat.run.get().rowId) void showHistory();
}
