import type { MarkdownIt, StateInline } from 'markdown-it';

const UNDERSCORE = 95;
/** A text may have thousands of them, and as many addresses. */
const NEARBY = -20;
const LONGEST = 2000;
const ESCAPED = /\\[!-~]/g;

/** Whether an "_" has begun italic or bold words that go on. */
const isBegun = ({ delimiters }: StateInline): boolean =>
  delimiters
    .slice(NEARBY)
    .filter(({ marker }) => marker === UNDERSCORE)
    .reduce((begun, { open, close }) => (close && begun ? begun - 1 : begun + Number(open)), 0) > 0;

function endBeforeUnderscore(state: StateInline, silent: boolean): boolean {
  const { md, src, pos, posMax, linkLevel } = state;
  if (silent || linkLevel > 0 || !src.startsWith('://', pos) || !isBegun(state)) return false;
  // An escaped "_" belongs to the address.
  const rest = src.slice(pos, pos + LONGEST).replace(ESCAPED, 'aa');
  const last = rest.slice(0, 1 + md.linkify.testSchemaAt(rest, 'https:', 1)).search(/(?<!_)_+$/);
  if (last < 0 || !state.scanDelims(pos + last, false).can_close) return false;
  // What comes next reads the address as if the text ended here.
  state.posMax = pos + last;
  state.src = src.slice(0, state.posMax);
  md.inline.tokenize(state);
  state.src = src;
  state.posMax = posMax;
  return true;
}

/** Some addresses end in "_". That of "_see https://a.com/b_" ends the italic words. */
export function endItalicsBehindAddresses({ inline }: MarkdownIt): void {
  inline.ruler.before('linkify', 'end_before_underscore', endBeforeUnderscore);
}
