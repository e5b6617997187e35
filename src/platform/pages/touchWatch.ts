import { TOUCH_COUNTS_MS } from './lockedWebPage';

/**
 * Comes before the scripts of a page. They never learn the key, so that what it says of touches is true: strict
 * functions can't be got hold of by whoever looks at the stack. Messages go out as they do on the phone.
 */
export const touchWatch = (key: string) => `<script>'use strict'; {
  const host = parent.parent;
  const now = Date.now;
  let touchedAt = -Infinity;
  const tell = (told) => host.postMessage({ key: '${key}', isTouched: now() - touchedAt < ${TOUCH_COUNTS_MS}, ...told }, '*');
  for (const kind of ['pointerdown', 'pointerup', 'keydown', 'click'])
    addEventListener(kind, (event) => { if (event.isTrusted) touchedAt = now(); }, true);
  const follow = (event) => {
    // For a window of its own. Not every link can be seen from here.
    const isApart = event.button === 1 || event.ctrlKey || event.metaKey || event.shiftKey;
    if (isApart) event.preventDefault();
    const link = event.composedPath().find((one) => one.tagName === 'A' && one.getAttribute('href'));
    if (!link || event.button === 2) return;
    event.preventDefault();
    const place = link.getAttribute('href');
    if (place.startsWith('#')) location.hash = place;
    else tell({ leavesTo: link.href });
  };
  addEventListener('click', follow, true);
  addEventListener('auxclick', follow, true);
  window.ReactNativeWebView = { postMessage: (text) => tell({ posted: String(text) }) };
  document.currentScript.remove();
}</script>`;
