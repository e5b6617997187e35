import type { SpokenRow, SpokenRows } from '@/conversations/calls/spokenRows';
import type { MessageMetadata } from '@/conversations/transcript/messageMetadata';
import type { VoiceCallMessage } from './callMessages';

type Role = 'user' | 'assistant';

/** Used instead of a turn number while the user is still speaking. */
const LIVE = -1;

const voiceRowId = (call: number, role: Role, turnId: number): string =>
  `voice-${call}-${role === 'user' ? 'u' : 'a'}-${turnId === LIVE ? 'live' : turnId}`;

export type Talk = {
  call: number;
  now: () => string;
  /** The user's turns by number: answered by voice (`here`) or by messages in the chat. */
  turns: Map<number, 'here' | 'in chat'>;
};

export const newTalk = (call: number, now = () => new Date().toISOString()): Talk => ({
  call,
  now,
  turns: new Map(),
});

function write(
  rows: SpokenRows,
  { call, now, turns }: Talk,
  { role, turnId, typed = false }: { role: Role; turnId: number; typed?: boolean },
  textOf: (before: string) => string,
): SpokenRows {
  const id = voiceRowId(call, role, turnId);
  const known = rows.findLast(({ bubble }) => bubble.id === id);
  const text = textOf(known?.bubble.text ?? '');
  if (known) {
    if (text === known.bubble.text) return rows;
    return rows.map((row) => (row === known ? { ...known, bubble: { ...known.bubble, text } } : row));
  }
  if (!text.trim()) return rows;
  const metadata: MessageMetadata = typed ? { voice: true, typed: true } : { voice: true };
  const row: SpokenRow = { call, turnId, bubble: { id, role, text, at: now(), metadata } };
  return [...rows, turns.get(turnId) === 'in chat' ? { ...row, inChat: true } : row];
}

const isOf = (row: SpokenRow, talk: Talk, turnId: number) => row.call === talk.call && row.turnId === turnId;

const withoutLive = (rows: SpokenRows, talk: Talk) => {
  const left = rows.filter((row) => !isOf(row, talk, LIVE));
  return left.length < rows.length ? left : rows;
};

/** The chat shows messages for this turn, so its spoken words are no longer shown. */
export function leaveToChat(rows: SpokenRows, talk: Talk, turnId: number): SpokenRows {
  talk.turns.set(turnId, 'in chat');
  return rows.map((row) => (isOf(row, talk, turnId) ? { ...row, inChat: true } : row));
}

/** The server answers this turn in the chat, and sends no more text for it to the call. */
function withoutTurn(rows: SpokenRows, talk: Talk, turnId: number): SpokenRows {
  const left = leaveToChat(rows, talk, turnId);
  talk.turns.delete(turnId);
  return left;
}

function withSaved(rows: SpokenRows, talk: Talk, message: VoiceCallMessage): SpokenRows {
  const { turnId, userId, assistantId, text } = message;
  return rows.flatMap((row) => {
    if (!isOf(row, talk, turnId)) return [row];
    if (row.bubble.role === 'user') return [{ ...row, serverId: userId || undefined }];
    if (!assistantId) return row.inChat ? [row] : [];
    return [{ ...row, serverId: assistantId, bubble: text ? { ...row.bubble, text } : row.bubble }];
  });
}

export function rowsAfter(rows: SpokenRows, talk: Talk, message: VoiceCallMessage): SpokenRows {
  const { type, turnId, text, typed } = message;
  const reply = { role: 'assistant', turnId } as const;
  switch (type) {
    case 'user_partial':
      return write(rows, talk, { role: 'user', turnId: LIVE }, () => text);
    case 'user_final':
      talk.turns.set(turnId, 'here');
      return write(withoutLive(rows, talk), talk, { role: 'user', turnId, typed }, () => text);
    case 'assistant_delta':
      return talk.turns.has(turnId) ? write(rows, talk, reply, (before) => before + text) : rows;
    case 'assistant_done':
      return text && talk.turns.has(turnId) ? write(rows, talk, reply, () => text) : rows;
    case 'saved':
      return withSaved(rows, talk, message);
    case 'assistant_start':
      return message.chat ? withoutTurn(rows, talk, turnId) : rows;
    case 'chat_turn':
      return withoutTurn(rows, talk, turnId);
    default:
      return rows;
  }
}

export const unfinishedWords = (rows: SpokenRows, talk: Talk): string =>
  rows.find((row) => isOf(row, talk, LIVE))?.bubble.text ?? '';

/** Spoken rows stay until the saved messages arrive. `isHeard`: the server also received the last words. */
export const rowsAtEnd = (rows: SpokenRows, talk: Talk, end: { endedAt: number; isHeard: boolean }) =>
  (end.isHeard ? rows : withoutLive(rows, talk)).map((row) =>
    row.call === talk.call ? { ...row, endedAt: end.endedAt } : row,
  );

export function callCaption(rows: SpokenRows): { user: string; ai: string } {
  const start = rows.findLastIndex(({ bubble }) => bubble.role === 'user');
  const answer = rows.slice(start + 1).findLast(({ bubble }) => bubble.text?.trim());
  return { user: rows[start]?.bubble.text ?? '', ai: answer?.bubble.text ?? '' };
}
