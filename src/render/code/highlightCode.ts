export type CodeRole = 'comment' | 'string' | 'number' | 'keyword' | 'plain';
type CodePiece = { role: CodeRole; text: string };
export type CodeLine = readonly CodePiece[];

const MAX_HIGHLIGHTED_LENGTH = 12_000;

const KEYWORDS = new Set(
  'const let var function return if else for while do switch case break continue class extends new this super import export from default async await yield typeof instanceof try catch finally throw void delete public private protected static readonly interface type enum namespace implements abstract as is keyof infer def elif except with lambda pass raise global nonlocal and or not in of self func struct package map range chan go defer select fun when object data sealed override suspend null true false None True False undefined echo foreach fn match where mut impl trait pub crate use val print println'.split(
    ' ',
  ),
);

const HASH_COMMENTS = new Set(
  'py python sh bash shell zsh yaml yml ruby rb toml ini r perl pl makefile dockerfile conf properties'.split(
    ' ',
  ),
);

const COMMENT = String.raw`\/\/[^\n]*|\/\*[\s\S]*?\*\/`;
// A string in single quotes ends with its line: an apostrophe in a comment would otherwise colour all the
// code after it.
const STRING = String.raw`\`(?:\\[\s\S]|[^\\\`])*\`|"(?:\\[\s\S]|[^\\"])*"|'(?:\\.|[^\\'\n])*'`;
const NUMBER = String.raw`\b\d[\w.]*\b`;
const WORD = String.raw`\b[A-Za-z_]\w*`;
/** The start of a string or comment whose end hasn't arrived yet. */
const UNFINISHED_START = String.raw`["\`]|\/\*`;

const patternOf = (comment: string) =>
  new RegExp(`(${comment})|(${STRING})|(${NUMBER})|(${WORD})|(${UNFINISHED_START})`, 'g');
const withSlashes = patternOf(COMMENT);
const withHashes = patternOf(`${COMMENT}|#[^\\n]*`);

const ROLES = ['comment', 'string', 'number', 'keyword'] as const;

type GrowingHighlighter = (code: string) => readonly CodeLine[];

/**
 * Highlights code line by line. Code mostly grows at its end, so lines that can no longer change stay the
 * same objects.
 */
export function growingHighlighter(language = ''): GrowingHighlighter {
  const pattern = HASH_COMMENTS.has(language.toLowerCase()) ? withHashes : withSlashes;
  let settledText = '';
  let settledLines: readonly CodeLine[] = [];
  let lastLines: readonly CodeLine[] = [];

  return (code) => {
    const text = code.replace(/\n$/, '');
    if (text.length > MAX_HIGHLIGHTED_LENGTH) return [[{ role: 'plain', text }]];
    if (text.slice(0, settledText.length) !== settledText) {
      settledText = '';
      settledLines = [];
    }
    const unsettledText = text.slice(settledText.length);
    const { pieces, settledLength } = highlight(unsettledText, pattern);
    const lines = [...settledLines, ...linesOf(pieces)];
    const reusedLines = lines.map((line, index) =>
      isSameLine(lastLines[index], line) ? (lastLines[index] ?? line) : line,
    );

    const newlySettled = unsettledText.slice(0, settledLength);
    settledText += newlySettled;
    settledLines = reusedLines.slice(0, settledLines.length + newlySettled.split('\n').length - 1);
    lastLines = reusedLines;
    return reusedLines;
  };
}

/**
 * Highlights a text. `settledLength`: how many characters, in whole lines, stay as they are when more text
 * follows.
 */
function highlight(text: string, pattern: RegExp): { pieces: CodePiece[]; settledLength: number } {
  const pieces: CodePiece[] = [];
  const spans: { start: number; end: number }[] = [];
  const add = (role: CodeRole, part: string) => {
    if (part) pieces.push({ role, text: part });
  };
  let end = 0;
  for (const match of text.matchAll(pattern)) {
    const [token] = match;
    const role = ROLES.find((_, index) => match[index + 1] !== undefined);
    if (role === 'keyword' && !KEYWORDS.has(token)) continue;
    const start = match.index;
    // An unclosed string or comment may contain everything that follows, even text that hasn't arrived yet.
    spans.push({ start, end: role ? start + token.length : text.length + 1 });
    if (!role) continue;
    add('plain', text.slice(end, start));
    add(role, token);
    end = start + token.length;
  }
  add('plain', text.slice(end));

  // The last line may still grow. If a string or comment reaches into it, the lines from its start on may change,
  // too, and so on for what reaches into those.
  let settledLength = text.lastIndexOf('\n') + 1;
  for (const { start, end } of spans.reverse())
    if (end > settledLength) settledLength = text.lastIndexOf('\n', start) + 1;
  return { pieces, settledLength };
}

function linesOf(pieces: readonly CodePiece[]): CodeLine[] {
  const lines: CodePiece[][] = [[]];
  for (const { role, text } of pieces) {
    const parts = text.split(/(?<=\n)/);
    for (const part of parts) {
      lines.at(-1)?.push({ role, text: part });
      if (part.endsWith('\n')) lines.push([]);
    }
  }
  return lines.filter((line, index) => line.length || index < lines.length - 1);
}

export const isSameLine = (one: CodeLine | undefined, other: CodeLine) =>
  one?.length === other.length &&
  one.every(({ role, text }, index) => role === other[index]?.role && text === other[index]?.text);
