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

/** Id of the message that started the turn of a reply, when the reply says so. */
export const turnRootOf = (row: ChatRow) => transcriptTurn.startOf(row);

/** Notices and messages of bots don't say which message they answer: their time places them. */
export const standsAlone = ({ metadata }: ChatRow): boolean =>
  Boolean(metadata?.sender || metadata?.notice || metadata?.ask_owner || metadata?.browser_teach);

/** Said in a call: it has its own answer there, whatever else runs in the chat. */
export const isOfCall = ({ metadata }: ChatRow): boolean => metadata?.voice === true;

/** What became of a message that was sent while a reply ran. */
export const steerReceiptOf = (row: ChatRow) => row.metadata?.steer_receipt;

export const isRunningReply = (row: ChatRow): boolean =>
  Boolean(row.pending || row.thinkingRunning || row.compacting) ||
  (row.tools ?? []).some(({ status }) => status === 'running');

export const isEndedReply = (row: ChatRow): boolean =>
  row.role === 'assistant' && row.persisted === true && typeof row.turnDuration === 'number';

/** Clocks of the device and the server may differ so much. */
const CLOCK_SLACK_MS = 2000;

/** The latest time that a live copy of an ended reply can bear; NaN when unknown. */
export const latestTimeOf = (reply: ChatRow): number =>
  timestampMillis(reply.at) + (reply.turnDuration ?? Number.NaN) * 1000 + CLOCK_SLACK_MS;

/** The fields of one row over those of another. A field that is not set does not hide the one below. */
export function rowOver(below: ChatRow, above: Partial<ChatRow>): ChatRow {
  const set = Object.entries(above).filter(([, value]) => value !== undefined);
  return { ...below, ...Object.fromEntries(set) };
}

export const clientMessageIdOf = (steer: unknown): string | null =>
  isRecord(steer) && typeof steer.client_message_id === 'string' ? steer.client_message_id || null : null;
