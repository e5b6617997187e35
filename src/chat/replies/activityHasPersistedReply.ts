import { type Rows, rowById } from '@/chat/state/rowChanges';
import type { ChatActivity } from '@/conversations/activity/activityStore';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';

/** Whether a reply that counts as running is already complete among the saved messages. */
export function activityHasPersistedReply(rows: Rows, activity: ChatActivity): boolean {
  const { assistantMessageId, metadata, rootUserMessageId, lastUserMessage } = activity;
  const named = rowById(rows, assistantMessageId ?? null);
  if (named && isPersistedTerminalAssistant(named)) return true;
  if (metadata?.sender) return false;

  const root = rootUserMessageId ?? lastUserMessage?.id;
  if (!root) return false;
  const finished = rows.filter(isPersistedTerminalAssistant);
  if (finished.some(({ steers }) => steers?.some((steer) => steer.client_message_id === root))) return true;
  const start = rows.findIndex((row) => row.role === 'user' && row.id === root);
  const after = start < 0 ? [] : rows.slice(start + 1);
  const end = after.findIndex(({ role }) => role === 'user');
  return (end < 0 ? after : after.slice(0, end)).some(isPersistedTerminalAssistant);
}
