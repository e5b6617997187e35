import { toChatRows } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import type { Rows } from '@/chat/transcript/rowChanges';
import { activityOf } from '@/conversations/activity/activityStore';
import { isLocalMessagePreparing } from '@/conversations/activity/localSends';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { turnRootOf } from '@/conversations/transcript/rowRules';
import { mergeTranscriptOverlay } from '@/conversations/transcript/transcriptMerge';

/** Saved replies end with their last letter. */
const lengthOf = ({ text = '' }: ChatRow) => text.trimEnd().length;

/** Whether the saved rows hold all that the reader has seen: a reply is saved a moment after its end. */
function coverWhatIsShown(saved: Rows, shown: Rows): boolean {
  const ids = new Set(saved.map(({ id }) => id));
  if (shown.some((row) => row.role === 'user' && !row.persisted && !ids.has(row.id))) return false;
  const last = shown.findLast(({ role }) => role === 'assistant');
  if (!last?.text || last.persisted) return true;
  const root = turnRootOf(last);
  const copy = saved.findLast((row) => row.role === 'assistant' && (!root || turnRootOf(row) === root));
  return copy !== undefined && lengthOf(copy) >= lengthOf(last);
}

/** Saved messages come in under a running reply; once nothing runs, they take the place of the live rows. */
function reconcile(chat: OpenChat) {
  const { data } = chat.historyQuery.get();
  const conversationId = chat.conversationId.get();
  if (!data || isLocalMessagePreparing(conversationId)) return;
  const shown = chat.chatRows.get();
  const saved = toChatRows(chat, data);
  if (chat.liveReply.get()) {
    const isLacking = saved.some(({ id }) => !shown.some((row) => row.id === id));
    if (isLacking && !shown.some(({ persisted }) => persisted)) {
      chat.chatRows.set(mergeTranscriptOverlay(saved, shown));
    }
    return;
  }
  if (activityOf(conversationId)?.isStreaming) return;
  if (coverWhatIsShown(saved, shown)) chat.chatRows.set(saved);
}

export function reconcileHistory(chat: OpenChat): () => void {
  const run = () => reconcile(chat);
  const stops = [chat.historyQuery, chat.liveReply, chat.historyRecheck].map((value) => value.subscribe(run));
  run();
  return () => {
    for (const stop of stops) stop();
  };
}
