import type { Token } from 'markdown-it';
import { messageParser } from '@/render/markdown/markdownParser';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';

/** What files and headings are called, also as bytes. More may be a sentence without blanks. */
const NAME = '(?:[\\w-]{1,24}|(?:%[\\da-f]{2}){1,24}|[^\\x00-\\x7f]{1,8})';
/** Of the web, or beside the text. */
const ADDRESS = `(?:(?:https?://|mailto:)[!-'*-;=?-~]{1,200}|[./#]{0,9}${NAME}(?:[./#?=]{1,9}${NAME}){0,9})`;
/** Not drawn, but with nothing to say: where links lead, the language of code, and plain tags. */
const SILENT = new RegExp(
  [
    `\\]\\(${ADDRESS}?\\)`,
    `^\\[[\\w.-]{1,20}\\]:[ \\t]*${ADDRESS}[ \\t]*$`,
    '^[ \\t>]*(?:`{3,}|~{3,})[\\w+#.-]*[ \\t]*$',
    '</?[a-z]\\w*\\s*/?>',
  ].join('|'),
  'gim',
);

/** The words of a picture are seen only by those who can't see it. */
const drawnText = (tokens: readonly Token[]): string =>
  tokens
    .map(({ type, children, content }) => (type === 'image' ? '' : children ? drawnText(children) : content))
    .join('');

/** Signs may be written by their names or numbers. */
const letterCount = (text: string) => messageParser.utils.unescapeAll(text).replace(/\P{L}/gu, '').length;

/** Whether a text says more than people see once it is formatted: markdown has many ways to leave words out. */
export function hidesWords(text: string): boolean {
  const written = text.replace(SILENT, ' ');
  const drawn = drawnText(messageParser.parse(displayText(prepareReplyText(text)), {}));
  return letterCount(written) > letterCount(drawn);
}
