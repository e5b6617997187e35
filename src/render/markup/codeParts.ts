import MarkdownParser, { type MarkdownIt, type Token } from 'markdown-it';
import type { SetAside } from './placeholders';

/** A fenced block with the places of its lines. An unfinished one reaches to the end of the text. */
export type Fence = {
  start: number;
  end: number;
  info: string;
  ticks: string;
  bodyStart: number;
  bodyEnd: number;
  closed: boolean;
};

// Fences also stand inside quotes and list items.
const OPENING = /^[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t>]+)*(`{3,}|~{3,})([^\n]*)$/gm;
const CLOSING = /^[ \t>]*(`{3,}|~{3,})[ \t]*$/gm;

/** The line that ends a block: with the same sign, at least as often. */
function closingLine(text: string, from: number, ticks: string): RegExpExecArray | null {
  const closing = new RegExp(CLOSING);
  closing.lastIndex = from;
  let line = closing.exec(text);
  while (line && !line[1]?.startsWith(ticks)) line = closing.exec(text);
  return line;
}

export function fences(text: string): Fence[] {
  const found: Fence[] = [];
  if (!text.includes('```') && !text.includes('~~~')) return found;
  const opening = new RegExp(OPENING);
  for (let match = opening.exec(text); match; match = opening.exec(text)) {
    const [line, ticks = '', info = ''] = match;
    if (ticks.startsWith('`') && info.includes('`')) continue;
    const bodyStart = Math.min(match.index + line.length + 1, text.length);
    const close = closingLine(text, bodyStart, ticks);
    const end = close ? close.index + close[0].length : text.length;
    const bodyEnd = close ? Math.max(bodyStart, close.index - 1) : text.length;
    found.push({ start: match.index, end, info: info.trim(), ticks, bodyStart, bodyEnd, closed: !!close });
    opening.lastIndex = end;
  }
  return found;
}

type CodeBlock = { start: number; end: number; code: () => string };

const INDENTED = /^(?: {4}| {0,3}\t)[ \t]*\S/m;
const ITEM = /^[ \t]*(?:[-*+]|\d{1,9}[.)]) {1,3}(?:\*\*)?[\p{L}\p{N}"“]/u;

/** An item right below another belongs to its list, however far it is indented. */
const mayHoldIndentedCode = (text: string) =>
  INDENTED.test(text) &&
  text
    .split('\n')
    .some(
      (line, place, lines) => INDENTED.test(line) && !(ITEM.test(line) && ITEM.test(lines[place - 1] ?? '')),
    );

/** Finds the same blocks as that of messages, but needs nothing of the app: the service reads replies, too. */
let blockParser: MarkdownIt | undefined;

/** Blocks that only their indent marks as code. Lists are indented too, so the parser tells which is which. */
function indentedCode(text: string): CodeBlock[] {
  if (!mayHoldIndentedCode(text)) return [];
  const tokens: Token[] = [];
  blockParser ??= new MarkdownParser();
  blockParser.block.parse(text, blockParser, {}, tokens);
  const blocks = tokens.filter(({ type }) => type === 'code_block');
  if (!blocks.length) return [];
  const lineStarts = [0, ...Array.from(text.matchAll(/\n/g), ({ index }) => index + 1)];
  return blocks.map(({ map, content }) => ({
    start: lineStarts[map?.[0] ?? 0] ?? 0,
    end: (lineStarts[map?.[1] ?? 0] ?? text.length + 1) - 1,
    code: () => content.replace(/\n$/, ''),
  }));
}

/** All code that stands on lines of its own, in order. */
function codeBlocks(text: string): CodeBlock[] {
  const fenced = fences(text).map((fence) => ({ ...fence, code: () => fencedCode(text, fence) }));
  const indented = indentedCode(text).filter(
    ({ start, end }) => !fenced.some((fence) => fence.start < end && fence.end > start),
  );
  return indented.length ? [...fenced, ...indented].sort((a, b) => a.start - b.start) : fenced;
}

const TICKS = /`+/g;
const BLANK_LINE = /\n[ \t]*\n/g;

/** Changes a piece of code. `inner` gives what stands between its marks. */
type ChangeCode = (code: string, inner: () => string) => string;

const DEEPEST = 99;

/** The code of a block, without the indent and quote marks that its place in the text gave every line. */
function fencedCode(text: string, { start, ticks, bodyStart, bodyEnd }: Fence): string {
  const before = text.slice(start, text.indexOf(ticks, start));
  const code = text.slice(bodyStart, bodyEnd);
  if (!before) return code;
  const quotes = Math.min(before.split('>').length - 1, DEEPEST);
  const outside = new RegExp(`^(?:[ \\t]*>){0,${quotes}} {0,${Math.min(before.length, DEEPEST)}}`, 'gm');
  return code.replace(outside, '');
}

/** Blanks next to the backticks only keep backticks of the code apart from them. */
const spanCode = (inner: string) => (/^ .*[^ ].* $/s.test(inner) ? inner.slice(1, -1) : inner);

/** Replaces the code spans of a text without fences. Like everywhere in markdown, none crosses a blank line. */
function replaceCodeSpans(text: string, replace: ChangeCode): string {
  if (!text.includes('`')) return text;
  const runs = [...text.matchAll(TICKS)].map((run) => ({ at: run.index, length: run[0].length }));
  let result = '';
  let from = 0;
  let paragraphEnd = -1;
  for (let open = 0; open < runs.length; open++) {
    const opening = runs[open];
    if (!opening) break;
    if (opening.at > paragraphEnd) {
      BLANK_LINE.lastIndex = opening.at;
      paragraphEnd = BLANK_LINE.exec(text)?.index ?? text.length;
    }
    for (let next = open + 1; next < runs.length; next++) {
      const closing = runs[next];
      if (!closing || closing.at > paragraphEnd) break;
      if (closing.length !== opening.length) continue;
      const end = closing.at + closing.length;
      const inner = () => spanCode(text.slice(opening.at + opening.length, closing.at));
      result += text.slice(from, opening.at) + replace(text.slice(opening.at, end), inner);
      from = end;
      open = next;
      break;
    }
  }
  return result + text.slice(from);
}

/** The text with a placeholder for every piece of code, so that only prose is changed. */
export function setCodeAside(text: string, aside: SetAside, change: ChangeCode = (code) => code): string {
  const put: ChangeCode = (code, inner) => aside.put(change(code, inner), 'QELCODE');
  let result = '';
  let from = 0;
  for (const { start, end, code } of codeBlocks(text)) {
    result += replaceCodeSpans(text.slice(from, start), put) + put(text.slice(start, end), code);
    from = end;
  }
  return result + replaceCodeSpans(text.slice(from), put);
}
