import { plainLine, sentenceEnd, withoutTail } from './sentences';
import { thoughtHeadline } from './thoughtHeadline';

export type ThinkingStep = {
  title: string;
  text: string;
  /** The title is a heading that the model wrote. */
  heading?: true;
};

/** `isLast`: the piece may end in the middle of a sentence while the model is still thinking. */
type Piece = { text: string; isLast: boolean };

const LONGEST_PARAGRAPH = 1200;
const PIECE = 600;
/** A step shorter than this is joined with the next paragraph. */
const SHORT_STEP = 300;
const READ_FOR_TITLE = 6000;

const BOLD_LINE = /^\*\*(.+?)\*\*[:：]?[ \t]*(\n|$)/;
const HEADING_LINE = /^#{1,6}\s+(?=\S)(.*[^ \t\n])[ \t]*(\n|$)/;

/** Splits the thinking into steps with titles. `complete`: the model has finished thinking. */
export function thinkingSteps(thinking: string | null | undefined, complete = true): ThinkingStep[] {
  const steps: ThinkingStep[] = [];
  for (const piece of piecesOf((thinking ?? '').replace(/\r/g, ''))) {
    const { text, isLast } = piece;
    const open = isLast && !complete;
    const line = BOLD_LINE.exec(text) ?? HEADING_LINE.exec(text);
    const last = steps.at(-1);
    if (line && (line[2] || !open || text.startsWith('**'))) {
      steps.push({
        title: withoutTail(plainLine(line[1] ?? '')),
        text: text.slice(line[0].length).trim(),
        heading: true,
      });
    } else if (last?.heading) {
      last.text = last.text ? `${last.text}\n\n${text}` : text;
    } else {
      const title = open && sentenceEnd(text, 0) < 0 ? '' : thoughtHeadline(text);
      if (!last || (title && last.text.length >= SHORT_STEP)) steps.push({ title, text });
      else {
        last.text += `\n\n${text}`;
        last.title = title || last.title;
      }
    }
  }
  return steps;
}

function piecesOf(thinking: string): Piece[] {
  const paragraphs = thinking.split(/\n[ \t]*\n/);
  return paragraphs.flatMap((paragraph, index) => {
    const text = paragraph.trim();
    return text ? cutParagraph(text, index === paragraphs.length - 1) : [];
  });
}

function cutParagraph(text: string, isLast: boolean): Piece[] {
  const pieces: Piece[] = [];
  let start = 0;
  while (text.length - start > LONGEST_PARAGRAPH && !/^(?:```|~~~)/.test(text)) {
    const end = pieceEnd(text, start);
    if (end === null) break;
    pieces.push({ text: text.slice(start, end).trim(), isLast: false });
    start = end;
  }
  pieces.push({ text: text.slice(start).trim(), isLast });
  return pieces;
}

/**
 * End of a sentence after about `PIECE` characters; null when the first sentence is longer than a paragraph
 * may be.
 */
function pieceEnd(text: string, start: number): number | null {
  let end: number | null = null;
  for (;;) {
    const from: number = end ?? start;
    const next = sentenceEnd(text, text[from] === '\n' ? from + 1 : from);
    if (next < 0 || next - start > LONGEST_PARAGRAPH) return end;
    end = next;
    if (end - start >= PIECE) return end;
  }
}

export function thinkingTitle(thinking: string | null | undefined, partial = false): string {
  return thinkingSteps(recentThoughts(thinking ?? ''), !partial).findLast(({ title }) => title)?.title ?? '';
}

function recentThoughts(thinking: string): string {
  const text = thinking.slice(-2 * READ_FOR_TITLE).replace(/\r/g, '');
  if (text.length <= READ_FOR_TITLE) return text;
  const end = text.slice(-READ_FOR_TITLE);
  const paragraph = end.indexOf('\n\n');
  return paragraph < 0 ? end : end.slice(paragraph + 2);
}
