import { type Rows, rowById } from '@/chat/state/rowChanges';
import type { ChatActivity } from '@/conversations/activity/activityStore';
import { isPersistedTerminalAssistant } from '@/conversations/transcript/historyRows';

/** Whether a reply that counts as running is already complete among the saved messages. */
export function activityHasPersistedReply(rows: Rows, activity: ChatActivity): boolean {
  const { assistantMessageId, metadata, rootUserMessageId, lastUserMessage } = activity;
  const reply = rowById(rows, assistantMessageId ?? null);
  if (reply && isPersistedTerminalAssistant(reply)) return true;
  const isFromBot = Boolean(metadata?.sender);
  if (isFromBot) return false;

  const root = rootUserMessageId ?? lastUserMessage?.id;
  if (!root) return false;
  const wasSteered = rows
    .filter(isPersistedTerminalAssistant)
    .some(({ steers }) => steers?.some((steer) => steer.client_message_id === root));
  if (wasSteered) return true;
  const rootIndex = rows.findIndex((row) => row.role === 'user' && row.id === root);
  if (rootIndex < 0) return false;
  const rowsAfter = rows.slice(rootIndex + 1);
  const nextMessage = rowsAfter.findIndex(({ role }) => role === 'user');
  const turn = nextMessage < 0 ? rowsAfter : rowsAfter.slice(0, nextMessage);
  return turn.some(isPersistedTerminalAssistant);
}
