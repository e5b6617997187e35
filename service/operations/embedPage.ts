import { SAY_TO_APP } from '../core/embeddedPage';

const SCRIPT = `${SAY_TO_APP}
const main = document.querySelector('main');
const waiting = new Map();
let init = null;
let views = [];

const newId = () => {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6] & 15) | 64;
  bytes[8] = (bytes[8] & 63) | 128;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
};
const send = (message) => say({
  bridgeNonce: init.bridgeNonce, ownerId: init.ownerId, pageUrl: location.href, ...message,
});
const ask = (kind, fields) => new Promise((resolve, reject) => {
  const id = newId();
  waiting.set(id, { resolve, reject });
  send({ kind: 'admin-usage-' + kind, id, ...fields });
});
const ROOT = '/api/payment/admin-usage';
const read = (path) => ask('request', { method: 'GET', path: ROOT + path });
const give = (path, body) => ask('request', { method: 'POST', path: ROOT + path, body: { id: newId(), note: '', ...body } });

const element = (name, text) => Object.assign(document.createElement(name), { textContent: text });
const add = (one) => { main.append(one); return one; };
const line = (text) => add(element('p', text));
const button = (text, act) => {
  const one = add(element('button', text));
  one.onclick = () => Promise.resolve(act()).then((told) => told && line(told), (error) => line(error.message + ' (' + error.status + ')'));
};

async function draw() {
  send({ kind: 'admin-usage-state', canGoBack: views.length > 1 });
  const view = views.at(-1);
  main.replaceChildren();
  try { await view(() => view === views.at(-1)); } catch (error) { line(error.message); }
}
const open = (view) => { views.push(view); return draw(); };
const back = () => { if (views.length > 1) views.pop(); return draw(); };

const accounts = async (isShown) => {
  const known = await read('');
  if (!isShown()) return;
  add(element('h1', 'Accounts'));
  for (const one of known.accounts) button(one.name + ' · ' + one.chats + ' chats', () => open(account(one.user_id)));
  button('Help', () => ask('link', { url: 'mailto:support@example.com' }).then(() => 'Opened'));
};
const account = (id) => async (isShown) => {
  const one = await read('/user?user_id=' + id);
  if (!isShown()) return;
  add(element('h1', one.name));
  line('Plan: ' + one.plan + ' · ' + Math.round(one.remaining_credits / one.credit_unit) + ' credits left');
  button('Give 100 credits', () => give('/grants', { user_id: id, amount: 100 }).then(draw));
  button('Give a week of Expert', () => give('/memberships', { user_id: id, tier: 'expert', weeks: 1 }).then(draw));
  for (const chat of one.conversations) button(chat.title || 'Untitled', () => open(thread(chat)));
};
const thread = ({ id, title }) => async (isShown) => {
  const chat = '?conversation_id=' + id;
  const { files } = await read('/thread/files' + chat);
  if (!isShown()) return;
  add(element('h1', title || 'Untitled'));
  const save = (path, name) => ask('download', { downloadPath: ROOT + path, name }).then(() => 'Shared');
  button('Export', () => save('/thread/export' + chat + '&format=markdown', 'chat.md'));
  for (const file of files) {
    const path = '/thread/files/' + file.kind + '/' + file.id + chat;
    add(element('h2', file.name));
    button('Preview ' + file.name, async () => {
      const { base64, mime_type } = await ask('request', { method: 'GET', path: ROOT + path, responseType: 'blob' });
      const shown = add(document.createElement('img'));
      shown.alt = file.name;
      shown.src = 'data:' + mime_type + ';base64,' + base64;
    });
    button('Download ' + file.name, () => save(path, file.name));
  }
};

addEventListener('duriv:admin-usage-back', back);
addEventListener('message', ({ data }) => {
  let message;
  try { message = JSON.parse(data); } catch { return; }
  if (message.kind === 'admin-usage-back') return back();
  if (message.kind === 'admin-usage-response') {
    const call = waiting.get(message.id);
    waiting.delete(message.id);
    if (call) message.error ? call.reject(message.error) : call.resolve(message.data);
  }
  if (message.kind !== 'admin-usage-init') return;
  const isFirst = init === null;
  init = message;
  if (!isFirst) return;
  const user = new URLSearchParams(location.search).get('user');
  views = user ? [accounts, account(user)] : [accounts];
  draw();
});
say({ kind: 'admin-usage-ready' });
`;

const STYLE = `
html { --ground: #fff; --ink: #15151a; --card: #f2f2f4; font-size: calc(16px * var(--admin-font-scale, 1)); }
html[data-theme=dark] { --ground: #212121; --ink: #ececec; --card: #2f2f2f; }
body { margin: 0; background: var(--ground); color: var(--ink); font-family: sans-serif; line-height: 1.5; }
main { display: grid; gap: 8px; max-width: 640px; margin: auto; padding: 16px; }
h1 { margin: 0 0 8px; font-size: 1.25rem; }
h2 { margin: 16px 0 0; font-size: 1rem; }
p { margin: 0; }
button { min-height: 44px; padding: 8px 16px; border: 0; border-radius: 12px; background: var(--card); color: inherit; font: inherit; text-align: left; }
img { max-width: 100%; border-radius: 12px; }
`;

export const adminUsagePage = `<!doctype html><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1"><title>Usage</title><style>${STYLE}</style>
<script>document.documentElement.dataset.theme = new URLSearchParams(location.search).get('theme');</script>
<body><main></main><script>${SCRIPT}</script></body>`;
