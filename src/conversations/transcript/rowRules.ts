import {
  insertByAuthoritativeTimestamp,
  reconcileAuthoritativeTimestampOrder,
  transcriptTurn,
} from '@/cache/messages/transcriptOrder';
import { isRecord } from '@/lib/isRecord';
import { timestampMillis } from '@/lib/timestamps';
import type { ChatRow } from './chatRow';

type Rows = readonly ChatRow[];

const timeOf = (row: ChatRow) => row.at;
const isPrompt = (row: ChatRow) => row.role === 'user';
/** For two rows with the same time. */
const promptFirst = (a: ChatRow, b: ChatRow) => a.role === 'user' && b.role === 'assistant';

export const inTranscriptOrder = (rows: Rows): Rows =>
  reconcileAuthoritativeTimestampOrder(rows, timeOf, promptFirst, isPrompt, transcriptTurn);

export const insertRowByTime = (rows: Rows, row: ChatRow): ChatRow[] =>
  insertByAuthoritativeTimestamp(rows, row, timeOf, promptFirst);

/** The id of the message that started the reply's turn. */
export const turnRootOf = (row: ChatRow) => transcriptTurn.startOf(row);

/** Notices and messages of bots don't name the message that they answer, so they are sorted by time. */
export const isStandalone = ({ metadata }: ChatRow): boolean =>
  Boolean(metadata?.sender || metadata?.notice || metadata?.ask_owner || metadata?.browser_teach);

export const isCallMessage = ({ metadata }: ChatRow): boolean => metadata?.voice === true;

/** What the server did with a message that was sent during a reply. */
export const steerReceiptOf = (row: ChatRow) => row.metadata?.steer_receipt;

export const isRunningReply = (row: ChatRow): boolean =>
  Boolean(row.pending || row.thinkingRunning || row.compacting) ||
  (row.tools ?? []).some(({ status }) => status === 'running');

export const isEndedReply = (row: ChatRow): boolean =>
  row.role === 'assistant' && row.persisted === true && typeof row.turnDuration === 'number';

/** How much the clocks of device and server may differ. */
const CLOCK_DIFFERENCE_MS = 2000;

/** A live copy of an ended reply can't have a later time than this. NaN if unknown. */
export const latestTimeOf = (reply: ChatRow): number =>
  timestampMillis(reply.at) + (reply.turnDuration ?? Number.NaN) * 1000 + CLOCK_DIFFERENCE_MS;

/** The fields of `changes` replace those of `row`, unless they are undefined. */
export function mergeRows(row: ChatRow, changes: Partial<ChatRow>): ChatRow {
  const definedFields = Object.entries(changes).filter(([, value]) => value !== undefined);
  return { ...row, ...Object.fromEntries(definedFields) };
}

/** The id of a message that was added to a reply, or null if `steer` can't be read. */
export const clientMessageIdOf = (steer: unknown): string | null =>
  isRecord(steer) && typeof steer.client_message_id === 'string' ? steer.client_message_id || null : null;
