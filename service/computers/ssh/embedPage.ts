/*
 * Holds a complete HTML page as one string, with its style and script inside. Opened with a device
 * in the query it shows a command prompt, and without one a form for adding a server. The page
 * tells the app around it that it is ready, stays hidden until the app answers with a token, theme
 * and language, and then opens a socket. Commands and new servers go out over that socket, and a
 * saved server is reported back to the app.
 */
import { SAY_TO_APP } from '../../core/embeddedPage';

/**
 * Backslashes are doubled because this is a template literal: the browser must receive a single
 * one. The socket address swaps http for ws, which also turns https into wss, and replaces
 * everything from /web/ on. A closed socket is retried after two seconds with the latest token,
 * and isLost keeps the notice to one per outage. A later ssh-init updates token and texts, but
 * connect returns early while a socket exists. Language goes by its first two letters: pt-BR uses
 * pt, and fr falls back to English. Output is appended as text, so markup in it isn't interpreted.
 */
const SCRIPT = `${SAY_TO_APP}
const device = new URLSearchParams(location.search).get('device') || '';
const find = (id) => document.getElementById(id);
const TEXTS = {
  zh: { close: '关闭', name: '名称', host: '地址', save: '保存', lost: '连接已断开' },
  en: { close: 'Close', name: 'Name', host: 'Address', save: 'Save', lost: 'The connection was lost.' },
  es: { close: 'Cerrar', name: 'Nombre', host: 'Dirección', save: 'Guardar', lost: 'Se perdió la conexión.' },
  pt: { close: 'Fechar', name: 'Nome', host: 'Endereço', save: 'Salvar', lost: 'A conexão caiu.' },
  id: { close: 'Tutup', name: 'Nama', host: 'Alamat', save: 'Simpan', lost: 'Koneksi terputus.' },
  vi: { close: 'Đóng', name: 'Tên', host: 'Địa chỉ', save: 'Lưu', lost: 'Mất kết nối.' },
};
let socket = null;
let isLost = false;
let token = '';
const print = (text) => {
  if (!text) return;
  find('output').append(text + '\\n');
  find('terminal').scrollTop = find('terminal').scrollHeight;
};
const isOpen = () => socket !== null && socket.readyState === WebSocket.OPEN;
function connect() {
  if (socket) return;
  const query = new URLSearchParams({ token, device });
  socket = new WebSocket(location.href.replace(/^http/, 'ws').replace(/\\/web\\/.*/, '/api/ssh-gateway/terminal?' + query));
  socket.onmessage = ({ data }) => {
    const { text, saved } = JSON.parse(data);
    print(text);
    if (!saved) return;
    say({ kind: 'ssh-saved', ...saved });
    find('form').hidden = true;
    print(saved.name);
  };
  socket.onopen = () => { isLost = false; };
  socket.onclose = () => {
    socket = null;
    if (!isLost) print(find('form').dataset.lost);
    isLost = true;
    setTimeout(connect, 2000);
  };
}
addEventListener('message', ({ data }) => {
  let init;
  try { init = JSON.parse(data); } catch { return; }
  if (!init || init.kind !== 'ssh-init') return;
  token = init.token;
  document.documentElement.dataset.theme = init.theme;
  const texts = TEXTS[String(init.language).slice(0, 2)] || TEXTS.en;
  find('close').textContent = texts.close;
  find('save').textContent = texts.save;
  find('name').placeholder = texts.name;
  find('host').placeholder = texts.host;
  find('form').dataset.lost = texts.lost;
  document.body.hidden = false;
  connect();
});
find('form').hidden = device !== '';
find('prompt').hidden = device === '';
find('close').onclick = () => say({ kind: 'ssh-close' });
// A sandboxed frame can't submit forms, so a click sends the fields.
find('save').onclick = () => {
  if (!isOpen() || !find('host').value.trim()) return;
  socket.send(JSON.stringify({ save: { name: find('name').value, host: find('host').value } }));
};
find('line').onkeydown = ({ key }) => {
  if (key !== 'Enter' || !isOpen()) return;
  const line = find('line').value;
  find('line').value = '';
  print('$ ' + line);
  socket.send(JSON.stringify({ line }));
};
say({ kind: 'ssh-ready' });
`;

/**
 * The hidden rule needs its !important: the id rules for the prompt and the form set display and
 * would otherwise beat the hidden attribute. The dark theme only swaps the three colour variables.
 */
const STYLE = `
* { box-sizing: border-box; }
html { --ground: #fff; --ink: #15151a; --line: #d6d6dc; }
html[data-theme=dark] { --ground: #212121; --ink: #ececec; --line: #4a4a4a; }
body { margin: 0; height: 100vh; display: flex; flex-direction: column; background: var(--ground); color: var(--ink); font: 15px/1.5 ui-monospace, monospace; }
[hidden] { display: none !important; }
#terminal { flex: 1; overflow: auto; padding: 12px 16px; white-space: pre-wrap; overflow-wrap: anywhere; }
#prompt { display: flex; gap: 8px; padding: 8px 16px; border-top: 1px solid var(--line); }
#form { display: grid; gap: 12px; padding: 16px; }
input { flex: 1; min-width: 0; padding: 10px; border: 1px solid var(--line); border-radius: 8px; background: transparent; color: inherit; font: inherit; }
button { padding: 10px 14px; border: 1px solid var(--line); border-radius: 8px; background: transparent; color: inherit; font: inherit; }
#close { align-self: flex-end; margin: 8px 16px; }
`;

/**
 * The script comes last because it looks up the elements by id as soon as it runs. The body starts
 * hidden so that no unlabelled button or field shows before the texts arrive.
 */
export const sshEmbedPage = `<!doctype html><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1"><style>${STYLE}</style>
<body hidden><button id="close"></button>
<div id="form"><input id="name"><input id="host"><button id="save"></button></div>
<div id="terminal"><span id="output"></span></div>
<div id="prompt"><input id="line" aria-label="$" autocapitalize="off" autocomplete="off" spellcheck="false"></div>
<script>${SCRIPT}</script></body>`;
