import type { OpenChat } from '@/chat/openChat';
import { useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { isAfterTurn } from '@/chat/outbox/outboxViews';
import { isOwnMessage } from '@/chat/state/isOwnMessage';
import type { Rows } from '@/chat/state/rowChanges';
import { useIsLive } from '@/chat/state/run';
import { displayItems } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { steerReceiptOf } from '@/conversations/transcript/rowRules';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** A message of the user and its reply. */
export type Turn = { question: ChatRow; reply: ChatRow };

/** Whether a running reply read the message. One that was "queued" or "started" has a reply of its own. */
function wasAddedToReply(message: ChatRow): boolean {
  const { delivery, queued } = steerReceiptOf(message) ?? {};
  return (delivery === 'steered' || delivery === 'held') && queued !== true;
}

/** Returns null if the reply has no question, or if removing both would remove other messages, too. */
export function turnOfReply(rows: Rows, replyId: string): Turn | null {
  const replyIndex = rows.findIndex(({ id }) => id === replyId);
  const reply = rows[replyIndex];
  const questionIndex = rows.slice(0, Math.max(0, replyIndex)).findLastIndex(({ role }) => role === 'user');
  const question = rows[questionIndex];
  if (!reply || !question || reply.steers?.length || wasAddedToReply(question)) return null;
  // With other replies in between, this one may belong to an older question.
  const root = reply.metadata?.turn_root_client_message_id;
  const isOfQuestion = root !== undefined && (root === question.id || root === question.dbId);
  if (replyIndex > questionIndex + 1 && !isOfQuestion) return null;
  return rows.slice(replyIndex + 1).some(({ role }) => role === 'user') ? null : { question, reply };
}

/**
 * When the last question may be changed and its reply replaced. "later" while an app is being built, or while
 * messages wait for the end of the reply.
 */
function useWhenTurnMayChange(chat: OpenChat, row: ChatRow): 'never' | 'later' | 'now' {
  const isGuest = chat.memberRole.use(isGuestRole);
  const isLive = useIsLive(chat);
  const buildRunning = chat.runningBuilds.use((builds) => builds.size > 0);
  const waitingMessages = useWaitingMessages(chat);
  const isLast = chat.chatRows.use((rows) => !isLive && displayItems(chat, rows).at(-1)?.id === row.id);
  const hasQueue = waitingMessages.some(isAfterTurn);
  if (!isLast || isGuest) return 'never';
  return buildRunning || hasQueue ? 'later' : 'now';
}

export function useWhenRegenerable(chat: OpenChat, row: ChatRow): 'never' | 'later' | 'now' {
  const when = useWhenTurnMayChange(chat, row);
  const hasTurn = chat.chatRows.use((rows) => {
    const turn = when === 'never' ? null : turnOfReply(rows, row.id);
    return turn !== null && isOwnMessage(chat, turn.question);
  });
  const { scheduled_task: routine, voice } = row.metadata ?? {};
  return hasTurn && !routine && !voice ? when : 'never';
}

export const useMayChangeTurn = (chat: OpenChat, row: ChatRow): boolean =>
  useWhenTurnMayChange(chat, row) === 'now';
