/*
 * Turns an xlsx, csv or tsv file into a page of tables. sheetsOf picks the way by the file's
 * ending: readWorkbook for xlsx, otherwise readTable on the decoded text. Both ways give sheets of
 * plain strings, cut to the same two limits but with the uncut row count as total, and sheetPage
 * builds the page from them.
 */
import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { type Cell, Workbook } from 'exceljs';
import { decodeText } from '@/lib/decodeText';
import { isRecord } from '@/lib/isRecord';
import { type Sheet, sheetPage } from './sheetPage';

const MOST_ROWS = 2000;
const MOST_COLUMNS = 100;

/** Quoted cells may contain separators, line breaks and doubled quotes. */
function readTable(text: string, separator: string): string[][] {
  const rows: string[][] = [];
  let row: string[] = [];
  let cell = '';
  let quoted = false;
  const endCell = () => {
    row.push(cell);
    cell = '';
  };
  const endRow = () => {
    endCell();
    rows.push(row);
    row = [];
  };
  for (let at = 0; at < text.length; at += 1) {
    const sign = text[at] ?? '';
    if (quoted) {
      if (sign !== '"') cell += sign;
      else if (text[at + 1] === '"') {
        cell += '"';
        at += 1;
      } else quoted = false;
    } else if (sign === '"' && !cell) quoted = true;
    else if (sign === separator) endCell();
    else if (sign === '\n') endRow();
    else if (sign !== '\r') cell += sign;
  }
  // The last line may lack a line break. After a final one both are empty, so no extra row
  // appears.
  if (cell || row.length) endRow();
  return rows;
}

/** A currency in a number format: plain, quoted, or as in "[$€-407]". */
const CURRENCY = /\[\$([^\]-]+)[^\]]*\]|"?(US\$|HK\$|R\$|[$€£¥₩₹₫]|Rp)"?/;

/** Spreadsheets have a precision of fifteen digits: the rest is rounding error. */
function numberText(value: number, format: string): string {
  const isPercent = format.includes('%');
  // 0.07 * 100 gives 7.000000000000001; fifteen digits bring it back to 7, shown as "7%".
  const shown = Number((isPercent ? value * 100 : value).toPrecision(15));
  if (isPercent) return `${shown}%`;
  const [positive = ''] = format.split(';', 1);
  const found = CURRENCY.exec(positive);
  const sign = found?.[1] ?? found?.[2];
  if (!found || !sign) return String(shown);
  const decimals = /\.(0+)/.exec(positive)?.[1]?.length ?? 0;
  const amount = Math.abs(value).toLocaleString('en-US', {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
    useGrouping: positive.includes(','),
  });
  // With the format #,##0.00 "€" digits come before the currency, so 1234.5 becomes "1,234.50 €".
  // With $0.00 none do, and -5 becomes "-$5.00".
  const isBehind = /[0#]/.test(positive.slice(0, found.index));
  return `${value < 0 ? '-' : ''}${isBehind ? `${amount} ${sign}` : sign + amount}`;
}

/** The cell as the spreadsheet shows it. */
function textOf(cell: Cell): string {
  // A formula cell is shown by its result, other cells by their value.
  const value = cell.result ?? cell.value;
  if (typeof value === 'number') return numberText(value, cell.numFmt ?? '');
  if (typeof value === 'boolean') return String(value).toUpperCase();
  if (isRecord(value) && typeof value.error === 'string') return value.error;
  if (!(value instanceof Date)) return cell.text;
  // Seconds are dropped, and a time of 00:00 goes with them, so that such a cell shows only its
  // day.
  return (
    value
      .toISOString()
      .replace('T', ' ')
      .replace(/(?: 00:00)?:\d\d\.\d{3}Z$/, '')
      // A time without a date is stored on this day.
      .replace(/^1899-12-3\d /, '')
  );
}

async function readWorkbook(path: string): Promise<Sheet[]> {
  const workbook = new Workbook();
  // Merged cells would each repeat the value of the first.
  await workbook.xlsx.readFile(path, { ignoreNodes: ['mergeCells'] });
  const shown = workbook.worksheets.filter(({ state }) => state === 'visible');
  return shown.map((sheet) => {
    const rows: string[][] = [];
    const hidden = new Set<number>();
    const columns = Math.min(MOST_COLUMNS, sheet.columnCount);
    for (let row = 1; row <= Math.min(MOST_ROWS, sheet.rowCount); row += 1) {
      // Must run before the push: rows.length is then the index this row will get. Sheet row 3 is
      // stored as 2.
      if (sheet.getRow(row).hidden) hidden.add(rows.length);
      rows.push(
        Array.from({ length: columns }, (_, column) => textOf(sheet.getRow(row).getCell(column + 1))),
      );
    }
    return { name: sheet.name, rows, hidden, total: sheet.rowCount };
  });
}

/** Countries with a decimal comma separate cells by semicolons. */
function separatorOf(text: string): string {
  // Quoted parts go first, since they may contain separators or line breaks that don't count.
  const [head = ''] = text.replace(/"[^"]*"/g, '').split('\n', 1);
  const countOf = (sign: string) => head.split(sign).length;
  // "a;b;c,d" splits into three parts at semicolons and two at commas, so the semicolon wins. A
  // tie keeps the earlier sign, which makes the comma the default.
  return [',', ';', '\t'].reduce((best, sign) => (countOf(sign) > countOf(best) ? sign : best));
}

async function sheetsOf(path: string, name: string): Promise<Sheet[]> {
  // The ending comes from the name, while the path serves only for reading.
  const ending = extname(name).toLowerCase();
  if (ending === '.xlsx') return readWorkbook(path);
  if (ending !== '.tsv' && ending !== '.csv') throw new Error('Not read here');
  const text = decodeText(await readFile(path));
  const rows = readTable(text, ending === '.tsv' ? '\t' : separatorOf(text));
  const shown = rows.slice(0, MOST_ROWS).map((row) => row.slice(0, MOST_COLUMNS));
  return [{ name: '', rows: shown, total: rows.length }];
}

export const tablesAsPage = async (path: string, name: string, language: string): Promise<string> =>
  sheetPage(await sheetsOf(path, name), language);
