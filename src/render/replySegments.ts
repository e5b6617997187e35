import { splitAtPlaceholders } from './markup/placeholders';

/** A piece of a reply, in the order of its text. */
export type ReplySegment = { kind: 'text'; value: string } | { kind: 'step'; index: number };

export const replySegments = (display: string): ReplySegment[] =>
  splitAtPlaceholders(display).flatMap((piece) => (piece.kind === 'platform' ? [] : [piece]));
