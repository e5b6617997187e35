/*
 * Turns a marked-up message into bare words, in stages whose order matters. Product tags give way
 * to words the caller chooses, these and code and escaped signs are parked in one `SetAside`, and
 * the rest then loses its HTML, markdown and reference numbers. The parked parts come back last,
 * so no pattern touches them.
 */
import { withoutChartPlaces } from '../cards/charts/chartMarkers';
import { withoutReferences } from './cleanReplyText';
import { setCodeAside } from './codeParts';
import { htmlToMarkdown } from './htmlToMarkdown';
import { SetAside } from './placeholders';
import { isPlainTag, isProductTag, replaceBlocks, type TagBlock } from './replyMarkup';

type PlainOptions = {
  /** What stands for a card. */
  blockText: (block: TagBlock) => string;
  bullet: string;
  /** Whether a picture leaves its name. */
  imageNames: boolean;
};

/**
 * Allows one pair of brackets inside the address: `(/a_(b))` is matched up to its last bracket.
 */
const TARGET = String.raw`\((?:[^()\n]|\([^()\n]*\))*\)`;
const IMAGE = new RegExp(String.raw`!\[([^[\]\n]*)\]${TARGET}`, 'g');
const LINK = new RegExp(String.raw`\[([^[\]\n]+)\]${TARGET}`, 'g');

/** Emphasis goes over line breaks, but not over blank lines. */
const NO_BLANK_LINE = String.raw`\n(?![^\S\n]*\n)`;
/**
 * Applied in order: `***x***` becomes `*x*` by the first pattern and `x` by the third. The
 * lookarounds spare `2*3*4` and `snake_case_name`.
 */
const INLINE_MARKS = [
  new RegExp(String.raw`\*\*((?:[^*\n]|${NO_BLANK_LINE})+)\*\*`, 'g'),
  new RegExp(String.raw`(?<!\w)__((?:[^_\n]|_(?!_)|${NO_BLANK_LINE})+)__(?!\w)`, 'g'),
  /(?<![\w*])\*(?!\s)([^*\n]*[^*\s])\*(?![\w*])/g,
  /(?<!\w)_(?!\s)([^_\n]*[^_\s])_(?!\w)/g,
  /~~([^~]+)~~/g,
];

const withoutTableMarks = (row: string) =>
  row
    .trim()
    .slice(1, -1)
    .split('|')
    .map((cell) => cell.trim())
    .join('  ');

/** The words of a message without markup. Code stays as written. */
export function plainText(text: string, { blockText, bullet, imageNames }: PlainOptions): string {
  const aside = new SetAside();
  const withoutBlocks = replaceBlocks(text, isProductTag, {
    replace: (block) => {
      const words = blockText(block);
      return words && aside.put(words, 'QELCODE');
    },
  });
  const prose = replaceBlocks(
    setCodeAside(withoutBlocks, aside, (_, inner) => inner()),
    isPlainTag,
  );

  // Pictures go before links, which would otherwise leave the "!" behind. Rule lines go before
  // bullets and table rows, or `- - -` would turn into a bullet and `|---|---|` into dashes.
  let words = htmlToMarkdown(withoutChartPlaces(withoutReferences(prose)))
    .replace(/<!--[^<>]*-->/g, '')
    .replace(/\[TOOL_MARKER:[^[\]\n]+\]/g, '\n')
    .replace(/\\([!-/:-@[-`{-~])/g, (_, sign: string) => aside.put(sign, 'QELCODE'))
    .replace(IMAGE, imageNames ? '$1' : '')
    .replace(LINK, '$1')
    .replace(/\\$/gm, '')
    .replace(/<((?:https?:\/\/|mailto:)[^\s<>]+|[^\s<>@]+@[^\s<>@]+)>/gi, '$1')
    .replace(/^(?:[ \t]{0,3}>[ \t]?)+/gm, '')
    .replace(/^[ \t]{0,3}#{1,6}[ \t]+/gm, '')
    .replace(/^(?=[^\n]*-)[ \t:|-]+$|^[ \t]{0,3}([*_])[ \t]*(?:\1[ \t]*){2,}$|^={2,}[ \t]*$/gm, '')
    .replace(/^([ \t]*)[-*+][ \t]+/gm, `$1${bullet}`)
    .replace(/^[ \t]*\|[^\n]*\|[ \t]*$/gm, withoutTableMarks);
  for (const mark of INLINE_MARKS) words = words.replace(mark, '$1');
  words = words
    .replace(/\[[1-9]\d*(?:\s*,\s*[1-9]\d*)*\]/g, '')
    .replace(/(?<![ \t])[ \t]+$/gm, '')
    .replace(/\n{3,}/g, '\n\n');
  // Trimming comes first, so that blanks at the edge of a parked piece survive.
  return aside.restore(words.trim());
}
