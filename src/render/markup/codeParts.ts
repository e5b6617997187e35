import type { ProtectedParts } from './placeholders';

type Fence = {
  start: number;
  end: number;
  /** The words after the opening marker, usually the language: "ts". */
  info: string;
  /** The opening marker: "```", "~~~" or longer. */
  marker: string;
  bodyStart: number;
  bodyEnd: number;
  /** False for a fence without closing marker, which extends to the end of the text. */
  closed: boolean;
};

// Fences may be inside quotes and list items.
const OPENING = /^[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t>]+)*(`{3,}|~{3,})([^\n]*)$/gm;
const CLOSING = /^[ \t>]*(`{3,}|~{3,})[ \t]*$/gm;

/** A closing fence uses the same character, at least as often as the opening one. */
function closingLine(text: string, from: number, marker: string): RegExpExecArray | null {
  const closing = new RegExp(CLOSING);
  closing.lastIndex = from;
  let line = closing.exec(text);
  while (line && !line[1]?.startsWith(marker)) line = closing.exec(text);
  return line;
}

export function fences(text: string): Fence[] {
  const found: Fence[] = [];
  if (!text.includes('```') && !text.includes('~~~')) return found;
  const opening = new RegExp(OPENING);
  for (let match = opening.exec(text); match; match = opening.exec(text)) {
    const [line, marker = '', info = ''] = match;
    // "```code```" on one line isn't a fence.
    if (marker.startsWith('`') && info.includes('`')) continue;
    const bodyStart = Math.min(match.index + line.length + 1, text.length);
    const close = closingLine(text, bodyStart, marker);
    const end = close ? close.index + close[0].length : text.length;
    const bodyEnd = close ? Math.max(bodyStart, close.index - 1) : text.length;
    found.push({ start: match.index, end, info: info.trim(), marker, bodyStart, bodyEnd, closed: !!close });
    opening.lastIndex = end;
  }
  return found;
}

/** "`code`" or "``code with ` in it``". */
const CODE_SPAN = /(?<!`)(`+)(?!`)[^\n]*?[^`\n]\1(?!`)/g;

/**
 * Replaces all code by placeholders, so that the following steps only change prose. `change` is applied to the
 * code that `protectedParts` will restore.
 */
export function protectCode(
  text: string,
  protectedParts: ProtectedParts,
  change = (code: string) => code,
): string {
  const put = (code: string) => protectedParts.put(change(code), 'QELCODE');
  const withoutSpans = (prose: string) => (prose.includes('`') ? prose.replace(CODE_SPAN, put) : prose);
  let result = '';
  let from = 0;
  for (const { start, end } of fences(text)) {
    result += withoutSpans(text.slice(from, start)) + put(text.slice(start, end));
    from = end;
  }
  return result + withoutSpans(text.slice(from));
}
