import type { SpokenRow, SpokenRows } from '@/conversations/calls/spokenRows';
import type { MessageMetadata } from '@/conversations/transcript/messageMetadata';
import type { VoiceCallMessage } from './callMessages';

type Role = 'user' | 'assistant';

/** Used instead of a turn number while the user is still speaking. */
const UNFINISHED = -1;

const voiceRowId = (call: number, role: Role, turnId: number): string =>
  `voice-${call}-${role === 'user' ? 'u' : 'a'}-${turnId === UNFINISHED ? 'live' : turnId}`;

export type CallTurns = {
  /** Calls are counted from 1 since the start of the app. */
  call: number;
  now: () => string;
  /**
   * The user's turns by number: answered by voice (`here`) or by messages in the chat. Spoken answers to other
   * turns are ignored.
   */
  answeredIn: Map<number, 'here' | 'in chat'>;
};

export const newCallTurns = (call: number, now = () => new Date().toISOString()): CallTurns => ({
  call,
  now,
  answeredIn: new Map(),
});

/** Changes the text of a row. The first text adds the row. */
function writeRow(
  rows: SpokenRows,
  { call, now, answeredIn }: CallTurns,
  { role, turnId, typed = false }: { role: Role; turnId: number; typed?: boolean },
  textOf: (before: string) => string,
): SpokenRows {
  const id = voiceRowId(call, role, turnId);
  const existing = rows.findLast(({ bubble }) => bubble.id === id);
  const text = textOf(existing?.bubble.text ?? '');
  if (existing) {
    if (text === existing.bubble.text) return rows;
    return rows.map((row) =>
      row === existing ? { ...existing, bubble: { ...existing.bubble, text } } : row,
    );
  }
  if (!text.trim()) return rows;
  const metadata: MessageMetadata = typed ? { voice: true, typed: true } : { voice: true };
  const row: SpokenRow = { call, turnId, bubble: { id, role, text, at: now(), metadata } };
  return [...rows, answeredIn.get(turnId) === 'in chat' ? { ...row, inChat: true } : row];
}

const belongsTo = (row: SpokenRow, turns: CallTurns, turnId: number) =>
  row.call === turns.call && row.turnId === turnId;

const withoutUnfinished = (rows: SpokenRows, turns: CallTurns) => {
  const remaining = rows.filter((row) => !belongsTo(row, turns, UNFINISHED));
  return remaining.length < rows.length ? remaining : rows;
};

const withTurnInChat = (rows: SpokenRows, turns: CallTurns, turnId: number): SpokenRows =>
  rows.map((row) => (belongsTo(row, turns, turnId) ? { ...row, inChat: true } : row));

/** Once the chat shows messages for a turn, its spoken words are hidden. The voice still tells the answer. */
export function hideSpoken(rows: SpokenRows, turns: CallTurns, turnId: number): SpokenRows {
  turns.answeredIn.set(turnId, 'in chat');
  return withTurnInChat(rows, turns, turnId);
}

/** The server answers this turn only by messages in the chat. Text that still arrives for the call is ignored. */
function moveTurnToChat(rows: SpokenRows, turns: CallTurns, turnId: number): SpokenRows {
  turns.answeredIn.delete(turnId);
  return withTurnInChat(rows, turns, turnId);
}

/** The server has saved the turn. A reply that it didn't save disappears, unless the chat shows it. */
function withSaved(rows: SpokenRows, turns: CallTurns, message: VoiceCallMessage): SpokenRows {
  const { turnId, userId, assistantId, text } = message;
  return rows.flatMap((row) => {
    if (!belongsTo(row, turns, turnId)) return [row];
    if (row.bubble.role === 'user') return [{ ...row, serverId: userId || undefined }];
    if (!assistantId) return row.inChat ? [row] : [];
    return [{ ...row, serverId: assistantId, bubble: text ? { ...row.bubble, text } : row.bubble }];
  });
}

/** What was spoken in the call, as rows for the transcript, after another message of the server. */
export function rowsAfter(rows: SpokenRows, turns: CallTurns, message: VoiceCallMessage): SpokenRows {
  const { type, turnId, text, typed } = message;
  const reply = { role: 'assistant', turnId } as const;
  switch (type) {
    case 'user_partial':
      return writeRow(rows, turns, { role: 'user', turnId: UNFINISHED }, () => text);
    case 'user_final':
      turns.answeredIn.set(turnId, 'here');
      return writeRow(withoutUnfinished(rows, turns), turns, { role: 'user', turnId, typed }, () => text);
    case 'assistant_delta':
      return turns.answeredIn.has(turnId) ? writeRow(rows, turns, reply, (before) => before + text) : rows;
    case 'assistant_done':
      return text && turns.answeredIn.has(turnId) ? writeRow(rows, turns, reply, () => text) : rows;
    case 'saved':
      return withSaved(rows, turns, message);
    case 'assistant_start':
      return message.chat ? moveTurnToChat(rows, turns, turnId) : rows;
    case 'chat_turn':
      return moveTurnToChat(rows, turns, turnId);
    default:
      return rows;
  }
}

export const unfinishedWords = (rows: SpokenRows, turns: CallTurns): string =>
  rows.find((row) => belongsTo(row, turns, UNFINISHED))?.bubble.text ?? '';

/** Spoken rows stay until the saved messages arrive. `isAllReceived`: also the last words reached the server. */
export const rowsAtEnd = (
  rows: SpokenRows,
  turns: CallTurns,
  end: { endedAt: number; isAllReceived: boolean },
) =>
  (end.isAllReceived ? rows : withoutUnfinished(rows, turns)).map((row) =>
    row.call === turns.call ? { ...row, endedAt: end.endedAt } : row,
  );

/** The user's last words and the answer to them. */
export function callCaption(rows: SpokenRows): { user: string; ai: string } {
  const start = rows.findLastIndex(({ bubble }) => bubble.role === 'user');
  const answer = rows.slice(start + 1).findLast(({ bubble }) => bubble.text?.trim());
  return { user: rows[start]?.bubble.text ?? '', ai: answer?.bubble.text ?? '' };
}
