import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { Workbook } from 'exceljs';
import { refuse } from '../core/http';
import { type Sheet, sheetPage } from './sheetPage';

const MOST_ROWS = 2000;
const MOST_COLUMNS = 100;

/** Cells may be quoted, and hold commas, breaks and doubled quotes then. */
export function readTable(text: string, separator: string): string[][] {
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
  for (let at = 0; at < text.length && rows.length < MOST_ROWS; at += 1) {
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
  if (cell || row.length) endRow();
  return rows;
}

async function readWorkbook(path: string): Promise<Sheet[]> {
  const workbook = new Workbook();
  await workbook.xlsx.readFile(path);
  return workbook.worksheets.map((sheet) => {
    const rows: string[][] = [];
    const columns = Math.min(MOST_COLUMNS, sheet.columnCount);
    for (let row = 1; row <= Math.min(MOST_ROWS, sheet.rowCount); row += 1) {
      rows.push(Array.from({ length: columns }, (_, column) => sheet.getRow(row).getCell(column + 1).text));
    }
    return { name: sheet.name, rows };
  });
}

async function sheetsOf(path: string, name: string): Promise<Sheet[]> {
  const ending = extname(name).toLowerCase();
  if (ending === '.xlsx') return readWorkbook(path);
  const separator = ending === '.tsv' ? '\t' : ending === '.csv' ? ',' : null;
  if (!separator) throw new Error('Not read here');
  return [{ name: '', rows: readTable((await readFile(path, 'utf8')).replace(/^\uFEFF/, ''), separator) }];
}

/** A workbook as one page that needs nothing else. */
export async function sheetPreview(path: string, name: string, language: string): Promise<string> {
  const sheets = await sheetsOf(path, name).catch(() => refuse(422, 'This table can’t be read'));
  return sheetPage(sheets, language);
}
