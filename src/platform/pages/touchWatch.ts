import { TOUCH_COUNTS_MS } from './lockedWebPage';
import { watchLinks } from './watchLinks';

/**
 * Comes before the scripts of a page. They never learn the key, so that what it says of touches is true: strict
 * functions can't be got hold of by whoever looks at the stack. Messages go out as they do on the phone.
 */
export const touchWatch = (key: string) => `<script>'use strict'; {
  const host = parent;
  const now = Date.now;
  let touchedAt = -Infinity;
  const tell = (told) => host.postMessage({ key: '${key}', isTouched: now() - touchedAt < ${TOUCH_COUNTS_MS}, ...told }, '*');
  for (const kind of ['pointerdown', 'pointerup', 'keydown', 'click'])
    addEventListener(kind, (event) => { if (event.isTrusted) touchedAt = now(); }, true);
  ${watchLinks(`(event, place, address) => {
    event.preventDefault();
    if (place.startsWith('#')) location.hash = place;
    else tell({ leavesTo: address });
  }`)}
  window.ReactNativeWebView = { postMessage: (text) => tell({ posted: String(text) }) };
  document.currentScript.remove();
}</script>`;
