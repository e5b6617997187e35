import { plainLine, sentenceEnd, withoutEndPunctuation } from './sentences';
import { thoughtHeadline } from './thoughtHeadline';

export type ThinkingStep = {
  title: string;
  text: string;
  /** The title is a heading that the model wrote. */
  heading?: true;
};

/** `isLast`: the piece may end in the middle of a sentence while the model is still thinking. */
type Piece = { text: string; isLast: boolean };

const MAX_PARAGRAPH_LENGTH = 1200;
const PIECE_LENGTH = 600;
/** A step shorter than this is joined with the next paragraph. */
const MIN_STEP_LENGTH = 300;
const TITLE_SOURCE_LENGTH = 6000;

const BOLD_LINE = /^\*\*(.+?)\*\*[:：]?[ \t]*(\n|$)/;
const HEADING_LINE = /^#{1,6}\s+(?=\S)(.*[^ \t\n])[ \t]*(\n|$)/;

/** Splits the thinking into steps with titles. `complete`: the model has finished thinking. */
export function thinkingSteps(thinking: string | null | undefined, complete = true): ThinkingStep[] {
  const steps: ThinkingStep[] = [];
  for (const piece of piecesOf((thinking ?? '').replace(/\r/g, ''))) {
    const { text, isLast } = piece;
    const isUnfinished = isLast && !complete;
    const line = BOLD_LINE.exec(text) ?? HEADING_LINE.exec(text);
    // "# Read the fi" may still grow; "**Read the file**" is complete.
    const isLineComplete = Boolean(line?.[2]) || text.startsWith('**') || !isUnfinished;
    const last = steps.at(-1);
    if (line && isLineComplete) {
      steps.push({
        title: withoutEndPunctuation(plainLine(line[1] ?? '')),
        text: text.slice(line[0].length).trim(),
        heading: true,
      });
    } else if (last?.heading) {
      last.text = last.text ? `${last.text}\n\n${text}` : text;
    } else {
      const title = isUnfinished && sentenceEnd(text, 0) < 0 ? '' : thoughtHeadline(text);
      if (!last || (title && last.text.length >= MIN_STEP_LENGTH)) steps.push({ title, text });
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
  while (text.length - start > MAX_PARAGRAPH_LENGTH && !/^(?:```|~~~)/.test(text)) {
    const end = pieceEnd(text, start);
    if (end === null) break;
    pieces.push({ text: text.slice(start, end).trim(), isLast: false });
    start = end;
  }
  pieces.push({ text: text.slice(start).trim(), isLast });
  return pieces;
}

/**
 * End of a sentence after about `PIECE_LENGTH` characters; null when the first sentence is longer than a
 * paragraph may be.
 */
function pieceEnd(text: string, start: number): number | null {
  let end: number | null = null;
  for (;;) {
    const from: number = end ?? start;
    const next = sentenceEnd(text, text[from] === '\n' ? from + 1 : from);
    if (next < 0 || next - start > MAX_PARAGRAPH_LENGTH) return end;
    end = next;
    if (end - start >= PIECE_LENGTH) return end;
  }
}

/**
 * The title of the latest thoughts, for the line that shows what the assistant is doing. `partial`: the model is
 * still thinking.
 */
export function thinkingTitle(thinking: string | null | undefined, partial = false): string {
  return thinkingSteps(recentThoughts(thinking ?? ''), !partial).findLast(({ title }) => title)?.title ?? '';
}

function recentThoughts(thinking: string): string {
  const text = thinking.slice(-2 * TITLE_SOURCE_LENGTH).replace(/\r/g, '');
  if (text.length <= TITLE_SOURCE_LENGTH) return text;
  const end = text.slice(-TITLE_SOURCE_LENGTH);
  const paragraph = end.indexOf('\n\n');
  return paragraph < 0 ? end : end.slice(paragraph + 2);
}
