import { notBeforeTimestamp } from '@/cache/messages/transcriptOrder';
import { replyTextWithSteers } from '@/conversations/reply/steerPoints';
import { timestampMillis } from '@/lib/timestamps';
import { settledReply } from '../reply/replyContent';
import type { ChatRow } from './chatRow';
import {
  clientMessageIdOf,
  inTranscriptOrder,
  isEndedReply,
  latestTimeOf,
  rowOver,
  standsAlone,
  turnRootOf,
  withRowInTime,
} from './rowRules';
import { beginsAlike, type CleanUp, isUncleanedForm } from './sameText';

type Rows = readonly ChatRow[];

/** A live reply that names no question belongs to a message written within this time. */
const SAME_MOMENT_MS = 1000;
const momentOf = (time: number) => Math.floor(time / SAME_MOMENT_MS);

const asIs: CleanUp = (text) => text;
const textOf = (row: ChatRow) => row.text ?? '';

/** A live reply is merged with its saved copy. Without a copy, it is placed below its question. */
export function mergeTranscriptOverlay(base: Rows, overlay: Rows, cleanUp: CleanUp = asIs): Rows {
  const merge = new OverlayMerge(withLeadingSavedRows(inTranscriptOrder(base), overlay), cleanUp);
  for (const row of overlay) merge.add(row);
  return inTranscriptOrder(merge.alone.reduce<Rows>(withRowInTime, merge.rows));
}

const steeredInto = (row: ChatRow): string[] =>
  row.role === 'assistant' ? (row.steers ?? []).flatMap((steer) => clientMessageIdOf(steer) ?? []) : [];

/** Saved rows before the first live question are from an older page, and are sorted by time. */
function withLeadingSavedRows(base: Rows, overlay: Rows): ChatRow[] {
  const known = new Set(base.flatMap((row) => [row.id, ...steeredInto(row)]));
  const firstPrompt = overlay.findIndex(({ role }) => role === 'user');
  const leading = (firstPrompt < 0 ? overlay : overlay.slice(0, firstPrompt)).filter((row) => {
    const root = turnRootOf(row);
    return (
      row.persisted === true &&
      !known.has(row.id) &&
      !(root && known.has(root)) &&
      !Number.isNaN(timestampMillis(row.at))
    );
  });
  return leading.reduce((rows, row) => withRowInTime(rows, row), [...base]);
}

class OverlayMerge {
  readonly alone: ChatRow[] = [];
  private readonly placeOf = new Map<string, number>();
  /** The index of a reply, by the id of a message that was added to it. */
  private readonly steeredPlaceOf = new Map<string, number>();
  /** Indexes of questions, by the second in which they were written. */
  private readonly promptsIn = new Map<number, number[]>();
  private prompt: string | null = null;

  constructor(
    readonly rows: ChatRow[],
    private readonly cleanUp: CleanUp,
  ) {
    rows.forEach((row, place) => {
      this.placeOf.set(row.id, place);
      this.notePrompt(row, place);
      for (const id of steeredInto(row)) this.steeredPlaceOf.set(id, place);
    });
  }

  add(row: ChatRow) {
    if (row.role === 'user') this.prompt = row.id;
    const place = this.placeOf.get(row.id) ?? (row.role === 'assistant' ? this.placeOfReply(row) : undefined);
    if (place === undefined && standsAlone(row)) this.alone.push(row);
    else if (place === undefined) this.append(row);
    else this.mergeAt(place, row);
  }

  private notePrompt({ role, at }: ChatRow, place: number) {
    if (role !== 'user') return;
    const moment = momentOf(timestampMillis(at));
    const places = this.promptsIn.get(moment);
    if (places) places.push(place);
    else this.promptsIn.set(moment, [place]);
  }

  private append(row: ChatRow) {
    const anchor = row.role === 'assistant' ? this.anchorOf(row) : undefined;
    const at = anchor === undefined ? row.at : notBeforeTimestamp(row.at, this.rows[anchor]?.at);
    this.placeOf.set(row.id, this.rows.length);
    this.notePrompt(row, this.rows.length);
    this.rows.push({ ...row, at });
  }

  /** The same reply may already have a row under another id. */
  private placeOfReply(row: ChatRow): number | undefined {
    if (row.persisted) return undefined;
    const root = turnRootOf(row);
    const steered = [this.prompt, root ?? this.promptNear(row)]
      .map((id) => (id ? this.steeredPlaceOf.get(id) : undefined))
      .find((place) => place !== undefined && this.isSameReply(place, row));
    if (steered !== undefined) return steered;

    const anchor = this.anchorOf(row);
    if (anchor === undefined) return undefined;
    for (let place = anchor + 1; place < this.rows.length; place += 1) {
      const { role, id } = this.rows[place] ?? row;
      // A message that was added to a reply may stand before that reply, but belongs to the same turn.
      if (role === 'user' && !this.steeredPlaceOf.has(id)) return undefined;
      if (role === 'assistant' && this.isSameReply(place, row)) return place;
    }
    return undefined;
  }

  private anchorOf(row: ChatRow): number | undefined {
    const id = turnRootOf(row) ?? (row.persisted ? null : this.promptNear(row)) ?? this.prompt;
    return id === null ? undefined : this.placeOf.get(id);
  }

  private promptNear(reply: ChatRow): string | null {
    const time = timestampMillis(reply.at);
    const moment = momentOf(time);
    const places = [moment - 1, moment, moment + 1].flatMap((near) => this.promptsIn.get(near) ?? []);
    let [nearest, distance] = [null as string | null, SAME_MOMENT_MS];
    for (const place of places.sort((a, b) => a - b)) {
      const prompt = this.rows[place];
      const apart = Math.abs(timestampMillis(prompt?.at) - time);
      if (prompt && apart <= distance) [nearest, distance] = [prompt.id, apart];
    }
    return nearest;
  }

  private isSameReply(place: number, row: ChatRow): boolean {
    const known = this.rows[place];
    if (!known) return false;
    const [knownRoot, root] = [turnRootOf(known), turnRootOf(row)];
    if (knownRoot && root) return knownRoot === root || this.steeredPlaceOf.get(root) === place;
    if (known.persisted && !knownRoot) return false;
    if (isEndedReply(known) && timestampMillis(row.at) > latestTimeOf(known)) return false;
    return (
      textOf(row).length <= textOf(known).length || beginsAlike(textOf(known), textOf(row), this.cleanUp)
    );
  }

  private mergeAt(place: number, row: ChatRow) {
    const known = this.rows[place];
    if (!known) return;
    const at = Number.isNaN(timestampMillis(known.at)) ? row.at : known.at;
    const root = turnRootOf(row);
    const isOtherTurn =
      known.persisted && root && root !== turnRootOf(known) && this.steeredPlaceOf.get(root) !== place;

    if (row.role === 'user') this.rows[place] = { ...rowOver(known, row), id: known.id, at };
    else if (isOtherTurn) this.rows[place] = { ...known, at };
    else this.rows[place] = { ...mergedReply(known, row, this.cleanUp), at };
  }
}

/** The longer text wins, unless the saved one is final. */
function mergedReply(known: ChatRow, row: ChatRow, cleanUp: CleanUp): ChatRow {
  const [knownText, text] = [textOf(known), textOf(row)];
  const isFinal = isEndedReply(known);
  const isSteered = Boolean(known.steers?.length || row.steers?.length);
  const rowWins =
    text.length > knownText.length &&
    (!isFinal || !isSteered || text.startsWith(knownText)) &&
    !isUncleanedForm(knownText, text, cleanUp);
  const content = rowWins ? replyTextWithSteers(row, known) : replyTextWithSteers(known, row, isFinal);

  const knownWins = !rowWins && known.persisted && !row.persisted && (isFinal || !row.pending);
  const merged = knownWins
    ? // A live copy whose stream broke off still looks as if the reply was running.
      rowOver(isFinal ? settledReply(row) : row, known)
    : { ...rowOver(known, row), id: known.id };
  return { ...merged, ...content, pending: (rowWins ? row.pending : known.pending) ?? false };
}

/** If a row with the final id already exists, the two are merged. */
export function adoptBotMessageId(rows: Rows, fromId: string, toId: string): Rows {
  const from = fromId === toId ? undefined : rows.find(({ id }) => id === fromId);
  if (!from) return rows;
  const to = rows.find(({ id }) => id === toId);
  if (!to) return rows.map((row) => (row === from ? { ...row, id: toId } : row));

  const text = textOf(from).length > textOf(to).length ? from.text : to.text;
  const metadata = (from.metadata || to.metadata) && { ...from.metadata, ...to.metadata };
  return rows.flatMap((row) => {
    if (row === from) return [];
    return row === to ? [{ ...rowOver(from, to), text, metadata }] : [row];
  });
}

export const shouldMirrorAccountPartial = (hasOwnStream: boolean, stoppedByUser: boolean) =>
  !hasOwnStream && !stoppedByUser;
