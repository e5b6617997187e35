import type { Token } from 'markdown-it';
import { itemNumber, plainTextOf } from './markdownTree';

type TextOptions = {
  /** The marker of items in lists without numbers: "• ". */
  bullet: string;
  withImageNames: boolean;
  /** Applied to all text except code. */
  changeText?: (text: string) => string;
};

const inOneLine = (cell: string) =>
  cell.replace(/(?<![.,;:!?。，、；：！？])\n/g, '; ').replaceAll('\n', ' ');

type Item = { marker: string; isBegun: boolean };
type List = { start: number; numberedItems: number };

/** "3. " for the next item of a numbered list, null for other lists. */
function nextNumber({ info, markup }: Token, list: List | undefined): string | null {
  if (!info || !list) return null;
  const index = list.numberedItems;
  list.numberedItems += 1;
  return `${itemNumber(info, list.start, index)}${markup} `;
}

/** Writes parsed markdown as plain text, with the markers of lists and a blank line where the source has one. */
export function readableText(
  tokens: readonly Token[],
  { bullet, withImageNames, changeText = (text) => text }: TextOptions,
): string {
  const lists: List[] = [];
  const items: Item[] = [];
  let row: { cells: string[]; lines: Token['map'] } | null = null;
  let result = '';
  let lastLine = 0;

  const textOf = (parts: readonly Token[]): string =>
    parts
      .map(({ type, content, children }, index) => {
        if (type === 'softbreak' || type === 'hardbreak') return '\n';
        if (type === 'image') return withImageNames ? plainTextOf(children ?? []) : '';
        // Without brackets, the number of a source would seem to belong to the word before it.
        if (/^\d{1,3}$/.test(content) && parts[index - 1]?.type === 'link_open') return `[${content}]`;
        return type === 'text' ? changeText(content) : content;
      })
      .join('');

  /** Markers of the list items that begin on this line, and spaces for items that began earlier. */
  const indentOf = (isCode = false) =>
    items
      .map((item) => {
        const spaces = isCode ? '' : ' '.repeat(item.marker.length);
        const indent = item.isBegun ? spaces : item.marker;
        item.isBegun = true;
        return indent;
      })
      .join('');

  const add = (text: string, lines: Token['map'], isCode = false) => {
    const [start, end] = lines ?? [lastLine, lastLine];
    if (!text.trim()) return;
    if (result) result += start > lastLine ? '\n\n' : '\n';
    const firstIndent = indentOf(isCode);
    // Now that all items have begun, `indentOf` returns only spaces.
    result += firstIndent + (isCode ? text : text.replaceAll('\n', `\n${indentOf()}`));
    lastLine = end;
  };

  for (const token of tokens) {
    const { type, map, content, children } = token;
    if (/^(?:ordered|bullet)_list_open$/.test(type)) {
      lists.push({ start: Number(token.attrGet('start') ?? 1), numberedItems: 0 });
    } else if (/^(?:ordered|bullet)_list_close$/.test(type)) lists.pop();
    else if (type === 'list_item_open') {
      items.push({ marker: nextNumber(token, lists.at(-1)) ?? bullet, isBegun: false });
    } else if (type === 'list_item_close') items.pop();
    else if (type === 'fence' || type === 'code_block') add(content.replace(/\n$/, ''), map, true);
    else if (type === 'tr_open') row = { cells: [], lines: map };
    else if (type === 'tr_close') {
      if (row) add(row.cells.join('  '), row.lines);
      row = null;
    } else if (type === 'inline') {
      const text = textOf(children ?? []);
      if (row) row.cells.push(inOneLine(text.trim()));
      else add(text, map);
    }
  }
  return result;
}
