export type Sheet = { name: string; rows: readonly (readonly string[])[] };

const ESCAPED: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => ESCAPED[sign] ?? '');

const DOWNLOAD = new Map([
  ['zh-CN', '下载'],
  ['zh-TW', '下載'],
  ['ja', 'ダウンロード'],
  ['ko', '다운로드'],
  ['es', 'Descargar'],
  ['pt-BR', 'Baixar'],
  ['id', 'Unduh'],
  ['vi', 'Tải xuống'],
]);

function columnName(index: number): string {
  const last = String.fromCharCode(65 + (index % 26));
  return index < 26 ? last : columnName(Math.floor(index / 26) - 1) + last;
}

function tableOf({ name, rows }: Sheet): string {
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0);
  const columns = Array.from({ length: width }, (_, index) => index);
  const head = columns.map((index) => `<th>${columnName(index)}</th>`).join('');
  const body = rows.map((row, index) => {
    const cells = columns.map((column) => {
      const text = row[column] ?? '';
      const isNumber = text !== '' && Number.isFinite(Number(text.replaceAll(',', '')));
      return `<td${isNumber ? ' class="number"' : ''}>${escaped(text)}</td>`;
    });
    return `<tr><th>${index + 1}</th>${cells.join('')}</tr>`;
  });
  const title = name && `<h2>${escaped(name)}</h2>`;
  return `${title}<table><thead><tr><th></th>${head}</tr></thead><tbody>${body.join('\n')}</tbody></table>`;
}

/** The app zooms the page and hears its limits. Where it has no pinch of its own, the page listens to wheels. */
const SCRIPT = `
const grid = document.getElementById('grid');
const app = window.ReactNativeWebView || { postMessage: (text) => parent.postMessage(text, '*') };
const minZoom = Math.max(0.1, Math.min(1, innerWidth / grid.scrollWidth));
let zoom = 1;
function say(message) { app.postMessage(JSON.stringify(message)); }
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
document.getElementById('download').addEventListener('click', () => say({ type: 'qel-sheet-download' }));
say({ type: 'qel-sheet-zoom', minZoom, zoom });
`;

const STYLE = `
body { margin: 0; background: #fff; color: #1f1f1f; font: 14px/20px system-ui, sans-serif; }
#grid { display: inline-block; min-width: 100%; padding-bottom: 72px; }
h2 { position: sticky; left: 0; width: max-content; margin: 0; padding: 12px; font-size: 14px; }
table { border-collapse: separate; border-spacing: 0; }
th, td { border: solid #e3e3e3; border-width: 0 1px 1px 0; padding: 6px 10px; white-space: pre; text-align: left; }
th { background: #f6f6f6; color: #767676; font-weight: 400; text-align: center; }
thead th { position: sticky; top: 0; }
.number { text-align: right; font-variant-numeric: tabular-nums; }
#download { position: fixed; right: 16px; bottom: 16px; padding: 10px 16px; border: 0; border-radius: 20px;
  background: #1f1f1f; color: #fff; font: inherit; }
`;

export const sheetPage = (sheets: readonly Sheet[], language: string) =>
  `<!doctype html><html lang="${escaped(language)}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1,user-scalable=no">
<style>${STYLE}</style><div id="grid">${sheets.map(tableOf).join('')}</div>
<button id="download">${DOWNLOAD.get(language) ?? 'Download'}</button><script>${SCRIPT}</script></html>`;
