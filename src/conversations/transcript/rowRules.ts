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
const promptFirst = (a: ChatRow, b: ChatRow) => a.role === 'user' && b.role === 'assistant';

export const inTranscriptOrder = (rows: Rows): Rows =>
  reconcileAuthoritativeTimestampOrder(rows, timeOf, promptFirst, isPrompt, transcriptTurn);

export const withRowInTime = (rows: Rows, row: ChatRow): ChatRow[] =>
  insertByAuthoritativeTimestamp(rows, row, timeOf, promptFirst);

/** The id of the message that started the reply's turn. */
export const turnRootOf = (row: ChatRow) => transcriptTurn.startOf(row);

/** Notices and messages of bots don't name the message that they answer, so they are sorted by time. */
export const standsAlone = ({ metadata }: ChatRow): boolean =>
  Boolean(metadata?.sender || metadata?.notice || metadata?.ask_owner || metadata?.browser_teach);

export const isOfCall = ({ metadata }: ChatRow): boolean => metadata?.voice === true;

/** What the server did with a message that was sent during a reply. */
export const steerReceiptOf = (row: ChatRow) => row.metadata?.steer_receipt;

export const isRunningReply = (row: ChatRow): boolean =>
  Boolean(row.pending || row.thinkingRunning || row.compacting) ||
  (row.tools ?? []).some(({ status }) => status === 'running');

export const isEndedReply = (row: ChatRow): boolean =>
  row.role === 'assistant' && row.persisted === true && typeof row.turnDuration === 'number';

/** How much the clocks of device and server may differ. */
const CLOCK_SLACK_MS = 2000;

/** A live copy of an ended reply can't have a later time than this. NaN if unknown. */
export const latestTimeOf = (reply: ChatRow): number =>
  timestampMillis(reply.at) + (reply.turnDuration ?? Number.NaN) * 1000 + CLOCK_SLACK_MS;

/** Undefined fields of `above` don't hide those of `below`. */
export function rowOver(below: ChatRow, above: Partial<ChatRow>): ChatRow {
  const set = Object.entries(above).filter(([, value]) => value !== undefined);
  return { ...below, ...Object.fromEntries(set) };
}

export const clientMessageIdOf = (steer: unknown): string | null =>
  isRecord(steer) && typeof steer.client_message_id === 'string' ? steer.client_message_id || null : null;
