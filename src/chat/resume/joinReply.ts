import type { StreamingStatus } from '@/api/endpoints/chat/replyControl';
import { isTurnReply, notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import { readNewestPage, showSavedRows } from '@/chat/history/historyPages';
import { setLive } from '@/chat/live/liveReplyState';
import type { OpenChat } from '@/chat/openChat';
import { withReplyState } from '@/chat/reply/replySnapshot';
import { changeRow, changeRows, type Rows, rowById } from '@/chat/transcript/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { nextId } from '@/conversations/transcript/localIds';
import { botMessageMetadata } from '@/conversations/transcript/messageMetadata';
import { receiveApprovalPrompts } from '@/conversations/turns/localToolConfirms';
import { turnState } from '@/conversations/turns/streamEvents';
import { timestampIso } from '@/lib/timestamps';

const isPrompt = (id: string) => (row: ChatRow) => row.role === 'user' && row.id === id;

/** The reply that the rows show for the turn already, under whatever id. */
function shownReply(chat: OpenChat, root: string | undefined): ChatRow | undefined {
  const rows = chat.chatRows.get();
  const live = rowById(rows, chat.liveRowIdRef);
  if (live && !live.persisted && (!root || isTurnReply(live, root))) return live;
  if (!root) return undefined;
  const start = rows.findIndex(isPrompt(root));
  const after = start < 0 ? [] : rows.slice(start + 1);
  return after.find((row) => row.role === 'assistant' && !row.errored && isTurnReply(row, root));
}

/** A reply stands right after the message that it answers. */
function withReplyInPlace(rows: Rows, reply: ChatRow, root: string | undefined): Rows {
  const place = root ? rows.findIndex(isPrompt(root)) : -1;
  const prompt = rows[place] ?? rows.findLast(({ role }) => role === 'user');
  const row = { ...reply, at: notBeforeTimestamp(reply.at, prompt?.at) };
  return place < 0 ? [...rows, row] : [...rows.slice(0, place + 1), row, ...rows.slice(place + 1)];
}

/** Brings the rows up to a running reply, before its stream goes on. */
export async function joinReply(chat: OpenChat, status: StreamingStatus, isCurrent: () => boolean) {
  const state = turnState(status) ?? {};
  const root = status.root_user_message_id ?? status.last_user_message?.id ?? undefined;
  if (root && !chat.chatRows.get().some(isPrompt(root))) {
    const history = await readNewestPage(chat).catch(() => null);
    if (!isCurrent()) return;
    if (history) showSavedRows(chat, history);
  }

  const known = shownReply(chat, root);
  const id = known?.id ?? nextId('a');
  if (!known) {
    const startedAt = status.started_at;
    const metadata = botMessageMetadata({
      metadata: { ...status.metadata, ...(root && { turn_root_client_message_id: root }) },
    });
    const at = typeof startedAt === 'number' ? timestampIso(startedAt) : new Date().toISOString();
    const reply: ChatRow = { id, role: 'assistant', text: '', at, pending: true, metadata };
    changeRows(chat, (rows) => withReplyInPlace(rows, reply, root));
  }
  chat.liveRowIdRef = id;
  chat.stoppedRef = false;
  receiveApprovalPrompts(chat.conversationId.get(), state);
  changeRow(chat, id, (row) => withReplyState(row, state));
  setLive(chat, true);
}
