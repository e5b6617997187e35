import type { OpenChat } from '@/chat/openChat';
import { useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { afterTurnQueue } from '@/chat/outbox/outboxViews';
import { isOwnMessage } from '@/chat/state/isOwnMessage';
import type { Rows } from '@/chat/state/rowChanges';
import { useIsLive } from '@/chat/state/run';
import { displayItems } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { steerReceiptOf } from '@/conversations/transcript/rowRules';
import { isGuestRole } from '@/sharing/membership/chatPeople';

const NONE: ReadonlySet<string> = new Set();

/** A reply with what it answers. */
export type Turn = { question: ChatRow; reply: ChatRow };

/** Null when nothing was asked, or when other messages would go with the turn. */
export function turnOfReply(rows: Rows, replyId: string): Turn | null {
  const place = rows.findIndex(({ id }) => id === replyId);
  const reply = rows[place];
  const asked = rows.slice(0, Math.max(0, place)).findLastIndex(({ role }) => role === 'user');
  const question = rows[asked];
  if (!reply || !question || reply.steers?.length || steerReceiptOf(question)) return null;
  // What the assistant says by itself follows on the answer to an older question.
  const root = reply.metadata?.turn_root_client_message_id;
  const isOfQuestion = root !== undefined && (root === question.id || root === question.dbId);
  if (place > asked + 1 && !isOfQuestion) return null;
  return rows.slice(place + 1).some(({ role }) => role === 'user') ? null : { question, reply };
}

/** Only the end of a chat at rest can be taken back and written anew, and only by its owner. */
function useTurnChange(chat: OpenChat, row: ChatRow): 'never' | 'later' | 'now' {
  const ofGuest = chat.memberRole.use(isGuestRole);
  const isLive = useIsLive(chat);
  const buildRunning = chat.runningBuilds.use((builds) => builds.size > 0);
  const items = useWaitingMessages(chat);
  const isLast = chat.chatRows.use((rows) => !isLive && displayItems(chat, rows).at(-1)?.id === row.id);
  const hasQueue = afterTurnQueue(items, [], NONE).length > 0;
  if (!isLast || ofGuest) return 'never';
  return buildRunning || hasQueue ? 'later' : 'now';
}

/** The same for writing the reply anew. Asked again by this user, words of somebody else would be obeyed as theirs. */
export function useRegeneration(chat: OpenChat, row: ChatRow): 'never' | 'later' | 'now' {
  const change = useTurnChange(chat, row);
  const hasTurn = chat.chatRows.use((rows) => {
    const turn = change === 'never' ? null : turnOfReply(rows, row.id);
    return turn !== null && isOwnMessage(chat, turn.question);
  });
  const { scheduled_task: ofRoutine, voice } = row.metadata ?? {};
  return hasTurn && !ofRoutine && !voice ? change : 'never';
}

export const useMayChangeTurn = (chat: OpenChat, row: ChatRow): boolean => useTurnChange(chat, row) === 'now';
