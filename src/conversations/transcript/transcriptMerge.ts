import { notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import { replyTextWithSteers } from '@/conversations/reply/steerPoints';
import { timestampMillis } from '@/lib/timestamps';
import { settledReply } from '../reply/replyContent';
import type { ChatRow } from './chatRow';
import {
  clientMessageIdOf,
  insertRowByTime,
  inTranscriptOrder,
  isEndedReply,
  isStandalone,
  latestTimeOf,
  mergeRows,
  turnRootOf,
} from './rowRules';
import { type CleanUp, haveSimilarBeginning, isUncleanedForm } from './sameText';

type Rows = readonly ChatRow[];

/** A live reply that names no question belongs to a message written within this time. */
const MOMENT_MS = 1000;
const momentOf = (time: number) => Math.floor(time / MOMENT_MS);

const unchanged: CleanUp = (text) => text;
const textOf = (row: ChatRow) => row.text ?? '';

/**
 * Adds the rows on screen (`overlay`) to the newly loaded ones (`base`). A live reply is merged with its
 * saved copy. Without a copy, it is placed below its question.
 */
export function mergeTranscriptOverlay(base: Rows, overlay: Rows, cleanUp: CleanUp = unchanged): Rows {
  const merge = new OverlayMerge(withLeadingSavedRows(inTranscriptOrder(base), overlay), cleanUp);
  for (const row of overlay) merge.add(row);
  return inTranscriptOrder(merge.standaloneRows.reduce<Rows>(insertRowByTime, merge.rows));
}

const steeredMessageIds = (row: ChatRow): string[] =>
  row.role === 'assistant' ? (row.steers ?? []).flatMap((steer) => clientMessageIdOf(steer) ?? []) : [];

/** The overlay may begin with saved rows of an older page, which `base` lacks. They are sorted in by time. */
function withLeadingSavedRows(base: Rows, overlay: Rows): ChatRow[] {
  const existing = new Set(base.flatMap((row) => [row.id, ...steeredMessageIds(row)]));
  const firstPrompt = overlay.findIndex(({ role }) => role === 'user');
  const leading = (firstPrompt < 0 ? overlay : overlay.slice(0, firstPrompt)).filter((row) => {
    const root = turnRootOf(row);
    return (
      row.persisted === true &&
      !existing.has(row.id) &&
      !(root && existing.has(root)) &&
      !Number.isNaN(timestampMillis(row.at))
    );
  });
  return leading.reduce((rows, row) => insertRowByTime(rows, row), [...base]);
}

class OverlayMerge {
  /** Rows that answer no question. They are sorted in by time at the end. */
  readonly standaloneRows: ChatRow[] = [];
  private readonly indexOf = new Map<string, number>();
  /** The index of a reply, by the id of a message that was added to it. */
  private readonly indexOfReplyWith = new Map<string, number>();
  /** Indexes of questions, by the second in which they were written. */
  private readonly promptsAtMoment = new Map<number, number[]>();
  private lastPromptId: string | null = null;

  constructor(
    readonly rows: ChatRow[],
    private readonly cleanUp: CleanUp,
  ) {
    rows.forEach((row, index) => {
      this.indexOf.set(row.id, index);
      this.notePrompt(row, index);
      for (const id of steeredMessageIds(row)) this.indexOfReplyWith.set(id, index);
    });
  }

  add(row: ChatRow) {
    if (row.role === 'user') this.lastPromptId = row.id;
    const index =
      this.indexOf.get(row.id) ?? (row.role === 'assistant' ? this.indexOfSameReply(row) : undefined);
    if (index === undefined && isStandalone(row)) this.standaloneRows.push(row);
    else if (index === undefined) this.append(row);
    else this.mergeAt(index, row);
  }

  private notePrompt({ role, at }: ChatRow, index: number) {
    if (role !== 'user') return;
    const moment = momentOf(timestampMillis(at));
    const indexes = this.promptsAtMoment.get(moment);
    if (indexes) indexes.push(index);
    else this.promptsAtMoment.set(moment, [index]);
  }

  private append(row: ChatRow) {
    const questionIndex = row.role === 'assistant' ? this.indexOfQuestion(row) : undefined;
    const at =
      questionIndex === undefined ? row.at : notBeforeTimestamp(row.at, this.rows[questionIndex]?.at);
    this.indexOf.set(row.id, this.rows.length);
    this.notePrompt(row, this.rows.length);
    this.rows.push({ ...row, at });
  }

  /** The same reply may already have a row under another id. */
  private indexOfSameReply(row: ChatRow): number | undefined {
    if (row.persisted) return undefined;
    const root = turnRootOf(row);
    const steered = [this.lastPromptId, root ?? this.questionAtSameTime(row)]
      .map((id) => (id ? this.indexOfReplyWith.get(id) : undefined))
      .find((index) => index !== undefined && this.isSameReply(index, row));
    if (steered !== undefined) return steered;

    const questionIndex = this.indexOfQuestion(row);
    if (questionIndex === undefined) return undefined;
    for (let index = questionIndex + 1; index < this.rows.length; index += 1) {
      const existing = this.rows[index];
      if (!existing) return undefined;
      const { role, id } = existing;
      // A message that was added to a reply may stand before that reply, but belongs to the same turn.
      if (role === 'user' && !this.indexOfReplyWith.has(id)) return undefined;
      if (role === 'assistant' && this.isSameReply(index, row)) return index;
    }
    return undefined;
  }

  /** The index of the question that a reply answers. */
  private indexOfQuestion(row: ChatRow): number | undefined {
    const id = turnRootOf(row) ?? (row.persisted ? null : this.questionAtSameTime(row)) ?? this.lastPromptId;
    return id === null ? undefined : this.indexOf.get(id);
  }

  /** The id of the question that was written at nearly the same time. */
  private questionAtSameTime(reply: ChatRow): string | null {
    const time = timestampMillis(reply.at);
    const moment = momentOf(time);
    const indexes = [moment - 1, moment, moment + 1].flatMap(
      (neighbour) => this.promptsAtMoment.get(neighbour) ?? [],
    );
    let [nearest, distance] = [null as string | null, MOMENT_MS];
    for (const index of indexes.sort((a, b) => a - b)) {
      const prompt = this.rows[index];
      const difference = Math.abs(timestampMillis(prompt?.at) - time);
      if (prompt && difference <= distance) [nearest, distance] = [prompt.id, difference];
    }
    return nearest;
  }

  private isSameReply(index: number, row: ChatRow): boolean {
    const existing = this.rows[index];
    if (!existing) return false;
    const [knownRoot, root] = [turnRootOf(existing), turnRootOf(row)];
    if (knownRoot && root) return knownRoot === root || this.indexOfReplyWith.get(root) === index;
    if (existing.persisted && !knownRoot) return false;
    if (isEndedReply(existing) && timestampMillis(row.at) > latestTimeOf(existing)) return false;
    return (
      textOf(row).length <= textOf(existing).length ||
      haveSimilarBeginning(textOf(existing), textOf(row), this.cleanUp)
    );
  }

  private mergeAt(index: number, row: ChatRow) {
    const existing = this.rows[index];
    if (!existing) return;
    const at = Number.isNaN(timestampMillis(existing.at)) ? row.at : existing.at;
    const root = turnRootOf(row);
    const isOtherTurn =
      existing.persisted &&
      root &&
      root !== turnRootOf(existing) &&
      this.indexOfReplyWith.get(root) !== index;

    if (row.role === 'user') this.rows[index] = { ...mergeRows(existing, row), id: existing.id, at };
    else if (isOtherTurn) this.rows[index] = { ...existing, at };
    else this.rows[index] = { ...mergedReply(existing, row, this.cleanUp), at };
  }
}

/** The longer text wins, unless the saved one is final. */
function mergedReply(existing: ChatRow, row: ChatRow, cleanUp: CleanUp): ChatRow {
  const [knownText, text] = [textOf(existing), textOf(row)];
  const isFinal = isEndedReply(existing);
  const isSteered = Boolean(existing.steers?.length || row.steers?.length);
  const usesNewText =
    text.length > knownText.length &&
    (!isFinal || !isSteered || text.startsWith(knownText)) &&
    !isUncleanedForm(knownText, text, cleanUp);
  const content = usesNewText
    ? replyTextWithSteers(row, existing)
    : replyTextWithSteers(existing, row, isFinal);

  const keepsSavedFields = !usesNewText && existing.persisted && !row.persisted && (isFinal || !row.pending);
  const merged = keepsSavedFields
    ? // A live copy whose stream broke off still looks as if the reply was running.
      mergeRows(isFinal ? settledReply(row) : row, existing)
    : { ...mergeRows(existing, row), id: existing.id };
  return { ...merged, ...content, pending: (usesNewText ? row.pending : existing.pending) ?? false };
}

/** Gives a bot's running reply the id under which the server saves it. A row that already has this id is merged. */
export function adoptBotMessageId(rows: Rows, fromId: string, toId: string): Rows {
  const from = fromId === toId ? undefined : rows.find(({ id }) => id === fromId);
  if (!from) return rows;
  const to = rows.find(({ id }) => id === toId);
  if (!to) return rows.map((row) => (row === from ? { ...row, id: toId } : row));

  const text = textOf(from).length > textOf(to).length ? from.text : to.text;
  const metadata = (from.metadata || to.metadata) && { ...from.metadata, ...to.metadata };
  return rows.flatMap((row) => {
    if (row === from) return [];
    return row === to ? [{ ...mergeRows(from, to), text, metadata }] : [row];
  });
}

/** Whether a chat shows the text that the account's event stream reports of a running reply. */
export const shouldMirrorAccountPartial = (hasOwnStream: boolean, stoppedByUser: boolean) =>
  !hasOwnStream && !stoppedByUser;
