import type { Token } from 'markdown-it';
import { messageParser } from '@/render/markdown/markdownParser';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';

/** Of the web, of a file beside the skill, or of a heading. Other ones may be whole sentences without blanks. */
const ADDRESS = "(?:(?:https?://|mailto:)[!-'*-;=?-~]{1,200}|[\\w./-]{0,40}\\.\\w{1,8}|#[\\w-]{1,40})";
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
