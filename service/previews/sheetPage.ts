/*
 * Turns tables into a single HTML page with its style and script inside. `sheetPage` chooses the
 * words for the language and joins what `tableOf` makes of each sheet, followed by the sheet
 * buttons and the download button. Names, cells and the language pass through `escaped` on their
 * way into the page. The script pairs buttons with sections by position, so both must keep the
 * order of `sheets`.
 */
import { SAY_TO_APP } from '../core/embeddedPage';

/**
 * Rows may differ in length, and shorter ones are filled up with empty cells. Hidden rows stay in
 * `rows`, so that the others keep their numbers.
 */
export type Sheet = {
  name: string;
  rows: readonly (readonly string[])[];
  /** Indices in `rows`. */
  hidden?: ReadonlySet<number>;
  /** The number of rows, even if not all are shown. */
  total: number;
};

const ESCAPED: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
/**
 * Replaces in one pass, so the `&` of an inserted `&lt;` isn't escaped again. Single quotes stay,
 * so the result fits only between tags or in attributes with double quotes.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => ESCAPED[sign] ?? '');

type Words = { download: string; cut: string };
const ENGLISH: Words = { download: 'Download', cut: 'The first {shown} of {total} rows' };
const WORDS = new Map<string, Words>([
  ['zh-CN', { download: '下载', cut: '显示前 {shown} 行，共 {total} 行' }],
  ['zh-TW', { download: '下載', cut: '顯示前 {shown} 列，共 {total} 列' }],
  ['ja', { download: 'ダウンロード', cut: '全 {total} 行のうち最初の {shown} 行' }],
  ['ko', { download: '다운로드', cut: '전체 {total}행 중 처음 {shown}행' }],
  ['es', { download: 'Descargar', cut: 'Las primeras {shown} de {total} filas' }],
  ['pt-BR', { download: 'Baixar', cut: 'As primeiras {shown} de {total} linhas' }],
  ['id', { download: 'Unduh', cut: '{shown} baris pertama dari {total}' }],
  ['vi', { download: 'Tải xuống', cut: '{shown} hàng đầu trong số {total}' }],
]);

/**
 * Names columns as spreadsheets do: 0 is A, 25 is Z, 26 is AA and 702 is AAA. There is no letter
 * for zero, hence the `- 1`: for 28, the last letter is C, and 28 / 26 rounded down, less 1, is 0,
 * which gives A, so AC.
 */
function columnName(index: number): string {
  const last = String.fromCharCode(65 + (index % 26));
  return index < 26 ? last : columnName(Math.floor(index / 26) - 1) + last;
}

function tableOf({ name, rows, hidden, total }: Sheet, { cut }: Words): string {
  // The longest row sets the number of columns. Without rows it is 0, and just the empty corner
  // cell is left.
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0);
  const columns = Array.from({ length: width }, (_, index) => index);
  const head = columns.map((index) => `<th>${columnName(index)}</th>`).join('');
  const body = rows.map((row, index) => {
    // Gives nothing but still uses up the index: if the second row is hidden, the numbers run 1,
    // 3.
    if (hidden?.has(index)) return '';
    const cells = columns.map((column) => {
      const text = row[column] ?? '';
      // Commas are dropped first, so both `1,250` and `1,50` count as numbers, but `7%` and `$5`
      // don't. Empty text needs its own check, since `Number('')` is 0.
      const isNumber = text !== '' && Number.isFinite(Number(text.replaceAll(',', '')));
      return `<td${isNumber ? ' class="number"' : ''}>${escaped(text)}</td>`;
    });
    return `<tr><th>${index + 1}</th>${cells.join('')}</tr>`;
  });
  const title = name && `<h2>${escaped(name)}</h2>`;
  const note = cut.replace('{shown}', String(rows.length)).replace('{total}', String(total));
  const end = total > rows.length ? `<p>${note}</p>` : '';
  return `<section>${title}<table><thead><tr><th></th>${head}</tr></thead><tbody>${body.join('\n')}</tbody></table>${end}</section>`;
}

/** The app zooms the page, which reports its limits. In browsers the page handles the mouse wheel itself. */
const SCRIPT = `${SAY_TO_APP}
const grid = document.getElementById('grid');
const minZoom = Math.max(0.1, Math.min(1, innerWidth / grid.scrollWidth));
let zoom = 1;
window.__qelSetSheetZoom = (scale, x = innerWidth / 2, y = innerHeight / 2) => {
  const ratio = scale / zoom;
  const [left, top] = [(scrollX + x) * ratio - x, (scrollY + y) * ratio - y];
  zoom = scale;
  grid.style.zoom = scale;
  scrollTo(left, top);
};
if (!window.__QEL_NATIVE_SHEET_PINCH__) {
  addEventListener('wheel', (event) => {
    if (!event.ctrlKey) return;
    event.preventDefault();
    const wanted = zoom * Math.exp(-event.deltaY / 200);
    __qelSetSheetZoom(Math.max(minZoom, Math.min(4, wanted)), event.clientX, event.clientY);
  }, { passive: false });
}
document.querySelectorAll('nav button').forEach((button, index) => {
  button.addEventListener('click', () => document.querySelectorAll('section')[index].scrollIntoView());
});
document.getElementById('download').addEventListener('click', () => say({ type: 'qel-sheet-download' }));
say({ type: 'qel-sheet-zoom', minZoom, zoom });
`;

/**
 * The space below the grid lets the last rows scroll clear of what is fixed at the bottom. `nav ~
 * #download` raises the button above the sheet buttons, and matches only while `nav` comes before
 * it in the page.
 */
const STYLE = `
body { margin: 0; background: #fff; color: #1f1f1f; font: 14px/20px system-ui, sans-serif; }
#grid { display: inline-block; min-width: 100%; padding-bottom: 120px; }
p { position: sticky; left: 0; width: max-content; margin: 0; padding: 12px; color: #6b6b6b; }
h2 { position: sticky; left: 0; width: max-content; margin: 0; padding: 12px; font-size: 14px; }
table { border-collapse: separate; border-spacing: 0; }
th, td { border: solid #e3e3e3; border-width: 0 1px 1px 0; padding: 6px 10px; white-space: pre; text-align: left; }
th { background: #f6f6f6; color: #767676; font-weight: 400; text-align: center; }
/* Copied along, they would shift what is copied by a column. */
th, button { user-select: none; }
thead th { position: sticky; top: 0; }
.number { text-align: right; font-variant-numeric: tabular-nums; }
#download { position: fixed; right: 16px; bottom: 16px; padding: 10px 16px; border: 0; border-radius: 20px;
  background: #1f1f1f; color: #fff; font: inherit; }
nav { position: fixed; left: 0; right: 0; bottom: 0; display: flex; overflow-x: auto; background: #f6f6f6;
  border-top: 1px solid #e3e3e3; }
nav button { flex: none; padding: 12px 16px; border: 0; background: none; color: inherit; font: inherit; }
nav ~ #download { bottom: 64px; }
`;

/** Links to each sheet, since the first may be long. */
const sheetNames = (sheets: readonly Sheet[]) =>
  sheets.length > 1
    ? `<nav>${sheets.map(({ name }) => `<button>${escaped(name)}</button>`).join('')}</nav>`
    : '';

/**
 * An unknown language gets English words, but is still named in the `lang` attribute. The script
 * comes last because it looks up the grid and the buttons as soon as it runs.
 */
export function sheetPage(sheets: readonly Sheet[], language: string): string {
  const words = WORDS.get(language) ?? ENGLISH;
  return `<!doctype html><html lang="${escaped(language)}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1,user-scalable=no">
<style>${STYLE}</style><div id="grid">${sheets.map((sheet) => tableOf(sheet, words)).join('')}</div>
${sheetNames(sheets)}<button id="download">${words.download}</button><script>${SCRIPT}</script></html>`;
}
