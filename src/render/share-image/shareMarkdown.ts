import { getUiLanguage } from '@/i18n/translation';
import { cardSignOf, isHiddenTag } from '@/render/markup/cardKinds';
import { withoutChartReferences } from '@/render/markup/chartMarkers';
import { escapeMultiplicationSigns, withoutReferences } from '@/render/markup/cleanReplyText';
import { protectCode } from '@/render/markup/codeParts';
import { formulasAsText } from '@/render/markup/formulas';
import { formulaText } from '@/render/markup/formulaText';
import { htmlTag, htmlToMarkdown } from '@/render/markup/htmlToMarkdown';
import { ProtectedParts, withoutForeignPlaceholders } from '@/render/markup/placeholders';
import {
  healQelMarkers,
  isProductTag,
  jsonBody,
  replaceBlocks,
  type TagBlock,
} from '@/render/markup/replyMarkup';
import { sourceMarkRemover } from '@/render/markup/sourceMarks';
import { cardBlock, imageBlock, shareLangIndex } from './shareBlocks';

// Zero-width joiners stay: without them, a family emoji would fall apart into several people.
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what has to go
const INVISIBLE = /[\u200b\u2060\ufeff\ue140\ue141\u0000-\u0008\u000b\u000c\u000e-\u001f]/g;
const STEP_MARK = /\n?\[TOOL_MARKER:[^[\]]+\]\n?/g;

const BLOCK_PLACEHOLDER = /\ue140(\d+)\ue141/g;

/**
 * Replaces cards and pictures by placeholders while the text around them is cleaned. `shown` is what the image
 * shows, `written` the tag in the message.
 */
class ProtectedBlocks {
  private readonly blocks: { shown: string; written: string }[] = [];

  put(shown: string, written = ''): string {
    this.blocks.push({ shown, written });
    return `\ue140${this.blocks.length - 1}\ue141`;
  }

  /** Puts the blocks in a piece of code back as written, because product tags are plain text there. */
  asWritten = (code: string) =>
    code.replace(BLOCK_PLACEHOLDER, (_, index: string) => this.blocks[Number(index)]?.written ?? '');

  withoutEmpty = (text: string) =>
    text.replace(BLOCK_PLACEHOLDER, (placeholder, index: string) =>
      this.blocks[Number(index)]?.shown ? placeholder : '',
    );

  restore = (text: string) =>
    text.replace(BLOCK_PLACEHOLDER, (_, index: string) => this.blocks[Number(index)]?.shown ?? '');
}

const HIDDEN_TAGS = ['sources', 'suggestions', 'qelreply', 'qelplatformgallery'];
/** When a reply was cut off inside one of these tags, the rest of the text is dropped. */
const mayBeCutOff = (name: string) =>
  HIDDEN_TAGS.includes(name) || isHiddenTag(name) || cardSignOf(name) !== undefined;

const LONE_TAG = /<\/?qel[a-z]+(?:\s[^<>]*)?>/g;
const COMMENT = /<!--(?:(?!-->)[\s\S])*(?:-->)?/g;

/** Replaces code and product tags by placeholders. If `replacementOf` returns null, the tag stays in the text. */
function withProtectedParts(
  text: string,
  code: ProtectedParts,
  blocks: ProtectedBlocks,
  replacementOf: (block: TagBlock) => string | null,
) {
  const replace = (block: TagBlock) => {
    const replacement = block.body === null ? null : replacementOf(block);
    return replacement === null ? null : blocks.put(replacement, text.slice(block.start, block.end));
  };
  const withoutBlocks = replaceBlocks(text, (name) => isProductTag(name) || HIDDEN_TAGS.includes(name), {
    replace,
  });
  return blocks.withoutEmpty(protectCode(withoutBlocks, code, blocks.asWritten));
}

const TARGET = String.raw`\(((?:[^()\n]|\([^()\n]*\))*)\)`;
// Each part excludes the character that starts the next one, which prevents backtracking on a text like
// "![![![".
const PICTURE = String.raw`!\[([^[\]\n]*)\]${TARGET}`;
const LINKED_PICTURE = new RegExp(String.raw`\[\s*(${PICTURE})\s*\]${TARGET}`, 'g');
const PICTURES = new RegExp(PICTURE, 'g');
const SOURCE_MARKS = String.raw`\[ *\d+(?: *[,，] *\d+)* *\]`;
const LINKED_SOURCES = new RegExp(
  String.raw`\[[^[\]\n]*\]\(qelcite:[^()\n]*\)|${SOURCE_MARKS}\((?:[^\s()]|\([^\s()]*\))*\)`,
  'g',
);
const TASK = /^(\s*(?:[-*+]|\d{1,9}[.)])[ \t]+)\[([ xX])\](?=[ \t])/;
/** Matches the marks of a list or quote before a card or picture, which the image shows without them. */
const ITEM_OF_BLOCK = /^[\s>]*(?:(?:[-*+]|\d{1,9}[.)])\s+)?(?=\ue140)/;
const OTHER_TAGS = htmlTag('img|a|hr|cite|q');

function cleanLine(line: string, picture: (target: string, alt: string) => string): string {
  const isTableRow = /^\s*\|/.test(line);
  const clean = line
    .replace(TASK, (_, item: string, mark: string) => `${item}${mark === ' ' ? '☐' : '☑'}`)
    .replace(LINKED_PICTURE, '$1')
    .replace(PICTURES, (_, alt: string, target: string) => picture(target, alt))
    .replace(LINKED_SOURCES, '');
  // Removes blocks from table cells, because a block would end the table.
  return isTableRow ? clean.replace(BLOCK_PLACEHOLDER, '') : clean.replace(ITEM_OF_BLOCK, '');
}

/** Matches a formula from a line that starts with "$$" to a line that ends with "$$". */
const FORMULA =
  /^[ \t]{0,3}\$\$(?:([^\n]*?)\$\$[ \t]*$|(?![^\n]*\$\$)((?:(?!\$\$[ \t]*$)[\s\S])*)(?:\$\$[ \t]*$)?)/gm;

function formulaBlock(formula: string): string {
  const lines = formula.split('\n').filter((line) => line.trim());
  return ['```', ...lines.map((line) => line.trim()), '```'].join('\n');
}

type Options = {
  /** For texts that people typed: only product tags are removed. */
  plain?: boolean;
};

/** Prepares a message for the share image: cards and pictures become blocks, and links to sources disappear. */
export function cleanShareMarkdown(
  text: unknown,
  language: string = getUiLanguage(),
  { plain = false }: Options = {},
): string {
  if (typeof text !== 'string' || !text) return '';
  const visible = withoutForeignPlaceholders(
    healQelMarkers(text.replace(/\r\n?/g, '\n')).replace(STEP_MARK, '\n').replace(INVISIBLE, ''),
  );
  const code = new ProtectedParts();
  const blocks = new ProtectedBlocks();
  if (plain) {
    const typed = withProtectedParts(visible, code, blocks, ({ body }) => (jsonBody(body) ? '' : null));
    return code.restore(withoutReferences(typed, { typed: true }).replace(/\n{3,}/g, '\n\n')).trim();
  }

  const langIndex = shareLangIndex(language);
  const picture = (target: string, alt: string) => {
    const block = imageBlock(code.restore(target), code.restore(alt));
    return block && blocks.put(block);
  };
  const prose = replaceBlocks(
    withProtectedParts(visible, code, blocks, (block) => cardBlock(block, langIndex)).replace(COMMENT, ''),
    mayBeCutOff,
    // A tag without its end reaches to the end of the text.
    { live: true },
  );
  const withoutTags = withoutChartReferences(withoutReferences(prose)).replace(LONE_TAG, '');
  const words = sourceMarkRemover(text)(withoutTags);
  const lines = htmlToMarkdown(escapeMultiplicationSigns(words))
    .replace(OTHER_TAGS, '')
    .replace(FORMULA, (_, oneLine?: string, severalLines = '') => {
      const formula = oneLine ?? severalLines;
      const formulaInWords = formula.includes('\\') ? formulaText(formula) : null;
      return formulaInWords ?? code.put(formulaBlock(code.restore(formula)), 'QELCODE');
    })
    .split('\n')
    .map((line) => cleanLine(line, picture));
  const shown = blocks.restore(formulasAsText(lines.join('\n'))).split('\n');
  const withoutTrailingSpace = shown.map((line) => line.trimEnd()).join('\n');
  return code.restore(withoutTrailingSpace.replace(/\n{3,}/g, '\n\n')).trim();
}
