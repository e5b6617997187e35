import type { ChatRow } from '@/conversations/transcript/chatRow';

type Rows = readonly ChatRow[];
type CanShare = (row: ChatRow) => boolean;

/** Index of the message that a reply answers, or -1. Messages sent while the reply was running don't count. */
export function replyQuestionIndex(rows: Rows, index: number, canShare: CanShare): number {
  const reply = rows[index];
  if (reply?.role !== 'assistant') return -1;
  const steered = new Set(reply.steers?.map((point) => point.client_message_id));
  const isSteered = (row: ChatRow) => row.role === 'user' && (row.steerWaiting || steered.has(row.id));
  const questionIndex = rows.slice(0, index).findLastIndex((row) => !isSteered(row));
  const question = rows[questionIndex];
  return question?.role === 'user' && canShare(question) ? questionIndex : -1;
}

/** Selecting a question also selects its reply, and the other way round. */
export function shareSelectionIds(rows: Rows, id: string, canShare: CanShare): string[] {
  const index = rows.findIndex((row) => row.id === id);
  const row = rows[index];
  if (!row || !canShare(row)) return [];
  if (row.role === 'assistant') {
    const question = rows[replyQuestionIndex(rows, index, canShare)];
    return question ? [question.id, id] : [id];
  }
  const replyIndex = rows.findIndex((other, otherIndex) => otherIndex > index && other.role === 'assistant');
  const reply = rows[replyIndex];
  const isAnswer = reply && canShare(reply) && replyQuestionIndex(rows, replyIndex, canShare) === index;
  return isAnswer ? [id, reply.id] : [id];
}
