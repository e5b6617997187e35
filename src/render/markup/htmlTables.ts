/** One that opens has rows to come: others only speak of "the <table> tag". */
const TABLE = /<table(?:\s[^<>]*)?>(?=\s*(?:<(?!\/table)|$))|<(\/)table\s*>/gi;
const PART = /<(\/?)(table|thead|tbody|tfoot|caption|colgroup|col|tr|t[hd])((?:\s[^<>]*)?)>/gi;
const ROW_END = /<\/tr\s*>/gi;
/** Hardly any table has more columns or rows that belong together. */
const LONGEST_SPAN = 20;

/** An unfinished one reaches to the end of the text. */
export function htmlTables(text: string): { start: number; end: number }[] {
  const tables: { start: number; end: number }[] = [];
  let start = 0;
  let depth = 0;
  for (const { 0: tag, 1: closes, index } of text.matchAll(TABLE)) {
    if (!closes && depth === 0) start = index;
    if (closes && depth === 1) tables.push({ start, end: index + tag.length });
    depth = Math.max(0, depth + (closes ? -1 : 1));
  }
  if (depth) tables.push({ start, end: text.length });
  return tables;
}

type Cell = { text: string; across: number; down: number };

function spanOf(attributes: string, name: 'colspan' | 'rowspan'): number {
  const span = new RegExp(`${name}\\s*=\\s*["']?(\\d+)`, 'i').exec(attributes)?.[1];
  return Math.min(LONGEST_SPAN, Math.max(1, Number(span ?? 1)));
}

/** The cells of each row, and the words that stand in none: its caption. */
function readTable(table: string): { rows: Cell[][]; caption: string } {
  const rows: Cell[][] = [];
  let caption = '';
  let cell: Cell | null = null;
  let from = 0;
  for (const { 0: tag, 1: slash, 2: name = '', 3: attributes = '', index } of table.matchAll(PART)) {
    const words = table.slice(from, index);
    if (cell) cell.text = words;
    else caption += words;
    cell = null;
    from = index + tag.length;
    if (slash) continue;
    if (/^tr$/i.test(name)) rows.push([]);
    if (!/^t[hd]$/i.test(name)) continue;
    cell = { text: '', across: spanOf(attributes, 'colspan'), down: spanOf(attributes, 'rowspan') };
    if (!rows.length) rows.push([]);
    rows.at(-1)?.push(cell);
  }
  return { rows: rows.filter((row) => row.length), caption: caption.trim() };
}

const cellText = (text: string) => text.replace(/\s+/g, ' ').replace(/(?<!\\)\|/g, '\\|');

/** What reaches over several columns or rows stands in the first of them. */
function gridOf(rows: readonly Cell[][]): string[][] {
  const grid: string[][] = rows.map(() => []);
  for (const [place, cells] of rows.entries()) {
    let column = 0;
    for (const { text, across, down } of cells) {
      while (grid[place]?.[column] !== undefined) column += 1;
      for (const [below, row] of grid.slice(place, place + down).entries())
        for (let beside = 0; beside < across; beside += 1)
          row[column + beside] = below || beside ? '' : cellText(text);
    }
  }
  return grid;
}

function tableMarkdown(table: string): string {
  const { rows, caption } = readTable(table);
  if (!rows.length) return table;
  const grid = gridOf(rows);
  const columns = Array.from({ length: Math.max(...grid.map((row) => row.length)) }, (_, column) => column);
  const lines = grid.map((row) => `| ${columns.map((column) => (row[column] ?? '').trim()).join(' | ')} |`);
  lines.splice(1, 0, `|${'---|'.repeat(columns.length)}`);
  return `\n\n${caption && `${caption}\n\n`}${lines.join('\n')}\n\n`;
}

/** While a reply grows, a row shows when it is whole. */
function unfinishedTable(table: string, live: boolean): string {
  const lastEnd = [...table.matchAll(ROW_END)].at(-1);
  const end = lastEnd ? lastEnd.index + lastEnd[0].length : 0;
  const rest = table.slice(end);
  const whole = end ? tableMarkdown(table.slice(0, end)) : '';
  return whole + (live && /^\s*(?:<|$)/.test(rest) ? '' : end ? rest.replace(PART, ' ') : rest);
}

/** Turns the tables that models write in HTML into those of markdown. */
export function tablesToMarkdown(text: string, live: boolean): string {
  let result = '';
  let from = 0;
  for (const { start, end } of htmlTables(text)) {
    const table = text.slice(start, end);
    result += text.slice(from, start);
    result += /<\/table\s*>$/i.test(table) ? tableMarkdown(table) : unfinishedTable(table, live);
    from = end;
  }
  return result + text.slice(from);
}
