import { TOUCH_COUNTS_MS } from './lockedWebPage';
import { watchLinks } from './watchLinks';

/** Most of what a page stores follows a touch, and is told at once. */
const LOOKS_EVERY_MS = 1000;

/** In a millisecond. The page around passes on only so much in a second: long texts wait, so that the last one arrives. */
const MOST_STORED = 400;

/**
 * Comes before the scripts of a page. They never learn the key, so that what it says of touches is true: strict
 * functions can't be got hold of by whoever looks at the stack. Messages go out as they do on the phone.
 *
 * With them it tells what the page stores: `stored` is what it had before.
 */
export const touchWatch = (key: string, stored: string) => `<script>'use strict'; {
  document.currentScript.remove();
  const host = parent;
  const now = Date.now;
  const later = setTimeout;
  const { stringify } = JSON;
  let touchedAt = -Infinity;
  // A page that opens itself anew finds what it had in its frame's name.
  Object.assign(localStorage, JSON.parse(window.name || ${JSON.stringify(stored).replaceAll('<', '\\u003c')}));
  window.name = '';
  let items = stringify(localStorage);
  let toldAt = -Infinity;
  const change = () => {
    const before = items;
    items = stringify(localStorage);
    if (items === before) return null;
    toldAt = now();
    return { stored: items };
  };
  const tell = (told) => host.postMessage({ key: '${key}', isTouched: now() - touchedAt < ${TOUCH_COUNTS_MS}, ...told }, '*');
  const tellChange = () => {
    const told = change();
    if (told) tell(told);
  };
  const tellInTime = () => {
    if (now() - toldAt >= items.length / ${MOST_STORED}) tellChange();
  };
  setInterval(tellInTime, ${LOOKS_EVERY_MS});
  addEventListener('beforeunload', () => {
    tellChange();
    window.name = items;
  });
  for (const kind of ['pointerdown', 'pointerup', 'keydown', 'click'])
    addEventListener(kind, (event) => {
      if (!event.isTrusted) return;
      touchedAt = now();
      later(tellInTime);
    }, true);
  ${watchLinks(`(event, place, address) => {
    event.preventDefault();
    if (place.startsWith('#')) location.hash = place;
    // The page hears of the click, too, and may store something for the next one.
    else later(() => tell({ ...change(), leavesTo: address }));
  }`)}
  window.ReactNativeWebView = { postMessage: (text) => tell({ posted: String(text) }) };
}</script>`;
