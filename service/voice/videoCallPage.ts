/*
 * Builds a complete video call page as one string, with styles and script inside it. The opener
 * passes the API address, token, language and avatar in the address fragment. The script loads the
 * avatar over HTTP, shows the user's own camera, and reports the end of the call or an error to
 * the app through `say`.
 */
import { SAY_TO_APP } from '../core/embeddedPage';

/**
 * `SAY_TO_APP` comes first because the code after it calls `say`. The fragment has to be read
 * before `replaceState` drops it. The image address carries the token as a parameter, since an
 * `img` element can't send the Authorization header that `fetch` uses. Without an avatar in the
 * fragment, the one the server calls `selected` is shown. Messages that aren't JSON are ignored.
 * This is a template literal, so a backtick or a dollar sign with a brace inside the script would
 * be taken by TypeScript; that is why it joins strings with plus signs.
 */
const SCRIPT = `${SAY_TO_APP}
const find = (id) => document.getElementById(id);
const told = new URLSearchParams(location.hash.slice(1));
// Removes the token from the address.
history.replaceState(null, '', location.pathname);
const headers = { Authorization: 'Bearer ' + told.get('token') };
const isChinese = (told.get('lang') || '').startsWith('zh');
if (isChinese) for (const one of document.querySelectorAll('[data-zh]')) one.textContent = one.dataset.zh;

let camera = null;
function end() {
  for (const track of camera ? camera.getTracks() : []) track.stop();
  say({ type: 'ended' });
}
addEventListener('message', ({ data }) => {
  try { if (JSON.parse(data).type === 'end') end(); } catch {}
});
async function showAvatar() {
  const answer = await fetch(told.get('api') + '/voice-call/avatars?lang=' + told.get('lang'), { headers });
  if (!answer.ok) return say({ type: 'error', code: 'signed_out', message: '' });
  const { selected, presets, photos } = await answer.json();
  const avatar = [...presets, ...photos].find(({ id }) => id === (told.get('avatar') || selected));
  const query = new URLSearchParams({ id: avatar.id, size: 'full', token: told.get('token') });
  find('avatar').src = told.get('api') + '/voice-call/avatar-image?' + query;
  find('name').textContent = avatar.name;
}
async function showUser() {
  try {
    camera = await navigator.mediaDevices.getUserMedia({ audio: true, video: true });
    find('user').srcObject = camera;
  } catch {
    say({ type: 'error', code: 'mic_blocked', message: '' });
  }
}
find('end').onclick = end;
find('blocked').onclick = () => say({ type: 'error', code: 'mic_blocked', message: '' });
find('busy').onclick = () => say({ type: 'error', code: 'busy', message: isChinese ? '线路繁忙' : 'All lines are busy' });
find('lost').onclick = () => say({ type: 'error', code: 'lost', message: '' });
find('leave').onclick = () => { location.href = 'https://example.com/?' + new URLSearchParams({ from: 'call' }); };
showAvatar().catch(() => say({ type: 'error', code: 'lost', message: '' }));
showUser();
`;

/**
 * The script stands last because it looks up the buttons by id as soon as it runs. Each `data-zh`
 * holds the Chinese label that replaces the English one. The user's own video is muted, so they
 * don't hear themselves.
 */
export const videoCallPage = `<!doctype html><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1"><meta name="referrer" content="no-referrer">
<title>Video call</title>
<style>
html, body { margin: 0; height: 100%; background: #0d0d0f; color: #fff; font: 15px/1.4 sans-serif; overflow: hidden }
#avatar { position: absolute; width: 100%; height: 100%; object-fit: cover }
#user { position: absolute; top: 16px; right: 16px; width: 96px; height: 128px; object-fit: cover; border-radius: 12px; background: #222 }
#name { position: absolute; top: 16px; left: 16px; font-size: 20px; text-shadow: 0 1px 4px #000 }
nav { position: absolute; bottom: 16px; left: 0; right: 0; display: flex; flex-wrap: wrap; gap: 8px; justify-content: center }
button { border: 0; border-radius: 18px; padding: 8px 14px; font: inherit; color: #fff; background: #000a }
#end { background: #d13b3b }
</style>
<img id="avatar" alt=""><div id="name"></div><video id="user" autoplay muted playsinline></video>
<nav><button id="end" data-zh="结束">End</button><button id="blocked" data-zh="没有麦克风">No microphone</button>
<button id="busy" data-zh="占线">Busy</button><button id="lost" data-zh="掉线">Lost</button>
<button id="leave" data-zh="去别的网站">Another site</button></nav>
<script>${SCRIPT}</script>`;
