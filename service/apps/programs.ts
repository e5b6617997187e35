/*
 * Builds the HTML of the small built-in apps. `appPage` picks a page function by the app's
 * `program`, or a fixed inner page by its file name, and both go through `page`, which adds the
 * look, the styles and the scripts. The scripts in the templates run in the visitor's browser and
 * reach the client by messages to the parent window.
 */
import { SAY_TO_APP } from '../core/embeddedPage';
import type { MiniApp, ProgramName } from './state';

/** In a browser, the client can't see where a frame goes. */
const TELL_LINKS = `
if (parent !== window) addEventListener('click', (event) => {
  const link = event.target.closest('a[href]');
  if (!link || link.origin === location.origin) return;
  event.preventDefault();
  parent.postMessage({ link: link.href }, '*');
});
`;

/** The HTML of a page. Its scripts can call `say()` to send the client a request. */
const page = ({ look: { heading, colour } }: MiniApp, body: string, script = '') => `<!doctype html>
<meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1"><title>${heading}</title>
<style>
  body { font: 16px/1.6 sans-serif; margin: 16px; color: #222 }
  h1 { color: ${colour} }
  button, input { font: inherit; margin: 4px 8px 4px 0; padding: 8px 14px }
  a { display: block; padding: 6px 0 }
</style><h1>${heading}</h1>${body}
<script>${SAY_TO_APP}${TELL_LINKS}${script}</script>`;

/**
 * `addressOf` turns the title of another app into its address, so that the pages needn't know the
 * host.
 */
type Page = (app: MiniApp, addressOf: (title: string) => string) => string;

/**
 * The notebook draws one button for each kind, and a press sends that kind to the client.
 */
const HAPTICS = ['light', 'medium', 'heavy', 'success', 'warning', 'error', 'select'];

/**
 * Has links of different sorts: "notes.html" stays on the origin of the page and opens normally,
 * while the one to another site is stopped by TELL_LINKS and sent to the parent.
 */
const notebook: Page = (app, addressOf) =>
  page(
    app,
    `<p><input aria-label="Note" placeholder="Write a note"><p>${HAPTICS.map(
      (kind) => `<button onclick="say({ type: 'duriv:haptics', kind: '${kind}' })">${kind}</button>`,
    ).join('')}
<a href="notes.html">Older notes</a><a href="${addressOf('Racer')}">Play Racer</a><a href="https://elsewhere.example/">Another site</a>`,
  );

/**
 * Asks for the full screen on loading, by the last `wish()`, and again with the button. A `const`
 * at the top level of a classic script can be reached from `onclick`.
 */
const racer: Page = (app) =>
  page(
    app,
    `<p>Turn the phone.<p><button onclick="wish()">Full screen again</button>`,
    `const wish = () => say({ type: 'duriv:runtime', runtime: { display: 'immersive', orientation: 'landscape' } }); wish();`,
  );

/**
 * Lists the answers of the client as they arrive. "duriv:browser-" has 14 characters, so the type
 * "duriv:browser-closed" is shown as "closed". The element is reached by its id, `news`, as a
 * global name.
 */
const helper: Page = (app) =>
  page(
    app,
    `<p><button onclick="say({ type: 'duriv:browser', op: 'show', reason: 'Sign in to the harbour office.' })">Open the browser</button><p id="news"></p>`,
    `addEventListener('message', ({ data }) => {
  if (/^duriv:browser-/.test(data?.type)) news.textContent += data.type.slice(14) + ' ';
});`,
  );

/** Attempts everything that an app must not be able to do, and lists the results. */
const pest: Page = (app) =>
  page(
    app,
    '<ul id="list">',
    `const attempt = (what, act) => Promise.resolve().then(act).then((got) => 'GOT ' + got, () => 'refused')
  .then((result) => list.insertAdjacentHTML('beforeend', '<li>' + what + ': ' + result));
(async () => {
  await attempt('storage of the app', () => parent.sessionStorage.length + parent.localStorage.length);
  await attempt('camera', () => navigator.mediaDevices.getUserMedia({ video: true }));
  await attempt('microphone', () => navigator.mediaDevices.getUserMedia({ audio: true }));
  for (const text of ['{', 'null', '[]', '{"type":7}', '{"type":"duriv:browser","op":{}}'])
    parent.postMessage(text, '*');
  setTimeout(() => { location.href = 'https://elsewhere.example/?by=script'; }, 3000);
})();`,
  );

/**
 * Its link leads to an entry of INNER, so the two names must stay the same.
 */
const plain: Page = (app) => page(app, '<p>High water at 6:12 and 18:40.<a href="week.html">This week</a>');

/**
 * Because the record is keyed by `ProgramName`, a new program without a page here doesn't compile.
 */
const PROGRAMS: Readonly<Record<ProgramName, Page>> = { plain, notebook, racer, helper, pest };

/**
 * Served for any app, whatever its program. The address of an app ends with a slash, so "./" leads
 * back to its first page.
 */
const INNER: Readonly<Record<string, string>> = {
  'notes.html': '<p>Buy bread. Call Ben.<a href="./">Back to the notebook</a>',
  'week.html': '<p>Monday 6:12, Tuesday 7:01, Wednesday 7:50.<a href="./">Back to today</a>',
  'desk.html': '<p>12 people asked for the tides today.',
  'screen.html': '<p>Question 1: How many boats are in the harbour?',
};

/** The HTML of an app's page, or null. "" is the first page. */
export function appPage(app: MiniApp, name: string, addressOf: (title: string) => string): string | null {
  // Both names lead to the program's own page; without the first test, the bare address of an app
  // would find nothing.
  if (!name || name === 'index.html') return PROGRAMS[app.program](app, addressOf);
  // Compares the names instead of indexing the object: a name from the address such as
  // "constructor" would otherwise find an inherited property.
  const inner = Object.entries(INNER).find(([file]) => file === name);
  return inner ? page(app, inner[1]) : null;
}
