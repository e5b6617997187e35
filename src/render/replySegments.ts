/** A piece of a reply, in the order of its text. */
export type ReplySegment = { kind: 'text'; value: string } | { kind: 'step'; index: number };

const PLACEHOLDER = /\u{e122}QELSTEP(\d+)\u{e123}/gu;

export function replySegments(text: string): ReplySegment[] {
  const segments: ReplySegment[] = [];
  const addText = (value: string) => {
    if (value) segments.push({ kind: 'text', value });
  };
  let end = 0;
  for (const found of text.matchAll(PLACEHOLDER)) {
    addText(text.slice(end, found.index));
    segments.push({ kind: 'step', index: Number(found[1]) });
    end = found.index + found[0].length;
  }
  addText(text.slice(end));
  return segments;
}
