import { CLOSED_WINDOWS } from './closedWindows';
import { LEADS_NOWHERE } from './formsToNowhere';
import { MOVES } from './historyOfPage';
import { ENDS, keepingStorage } from './keptStorage';
import { TOUCH_COUNTS_MS } from './lockedWebPage';
import { watchLinks } from './watchLinks';

/** Said by the app to a page that another one is about to cover. */
export const TELL_FIELDS = 'tell fields';

/** Said by the app to a page in which somebody has gone on. */
export const GO_BACK = 'go back';

/**
 * Comes before the scripts of a page. They never learn the key, so that what it says of touches is true: strict
 * functions can't be got hold of by whoever looks at the stack. Messages go out as they do on the phone.
 *
 * With them it tells what the page changes of all that it stores: `stored` is what it had before, and what was in its
 * session.
 */
export const touchWatch = (key: string, stored: string, filled = '[]') => `<script>'use strict'; {
  document.currentScript.remove();
  const host = parent;
  const filled = window.name ? [] : JSON.parse(${JSON.stringify(filled).replaceAll('<', '\\u003c')});
  const later = setTimeout;
  let touchedAt = -Infinity;
  const tell = (told) => host.postMessage({ key: '${key}', isTouched: now() - touchedAt < ${TOUCH_COUNTS_MS}, ...told }, '*');
  const tellStored = (changed) => tell({ changed });
  const answer = (words) => host.postMessage(words, '*');
${CLOSED_WINDOWS}
${keepingStorage(stored)}
  // A page that sleeps would take the keys from the next one.
  const { focus } = window;
  window.focus = () => hasEnded || focus();
  // What stood in its fields comes back with the page, as in any browser.
  const fields = () => [...document.querySelectorAll('input, textarea, select, [contenteditable]:not([contenteditable=false])')].filter(({ type }) => !/^(password|file|hidden)$/.test(type));
  // Where a text can have colours and lists, those come back, too.
  const contentOf = (field) => field.hasAttribute('contenteditable') ? 'innerHTML' : 'value';
  // A page may have stored that already, and show it by itself.
  const writtenInto = new Set();
  addEventListener('input', ({ isTrusted, target }) => isTrusted && writtenInto.add(target), true);
  // Whether it may show something of what is stored. Many look at it only as they add to it and lead on.
  const { Storage } = window;
  let hasLooked = true;
  const withoutMarks = (words) => words.replaceAll('\\\\', '');
  const holdsWords = () => {
    const stored = withoutMarks(Object.values(itemsOf(localStorage)).join());
    return [...writtenInto].some(({ isConnected, type, value, innerText }) =>
      isConnected && !/^(checkbox|radio|search|select|password)/.test(type) && withoutMarks(typeof value === 'string' ? value : innerText).split('\\n').some((line) => !stored.includes(line)),
    );
  };
  const fieldsByKind = () => {
    const all = new Map();
    for (const field of fields()) {
      const { type, name, id, placeholder, ariaLabel, labels } = field;
      const kind = stringify([type, name, id, placeholder, ariaLabel, labels?.[0]?.textContent]);
      all.set(kind, [...(all.get(kind) ?? []), field]);
    }
    return [...all];
  };
  // What waits there for this page, when it begins anew, is none of the others'.
  const session = () => stringify(Object.fromEntries(Object.entries(itemsOf(sessionStorage)).filter(([name]) => !name.startsWith('duriv:'))));
  const tellFields = () => {
    const filled = fieldsByKind().map(([kind, alike]) => [kind, alike.map((field) => writtenInto.has(field) && [field[contentOf(field)], field.checked === true])]);
    tell({ passing: session(), filled: stringify(filled), staysAsLeft: !hasLooked || holdsWords() });
  };
  addEventListener('${ENDS}', tellFields);
  addEventListener('beforeunload', tellFields);
  // Whatever else listens hears of it as if it were done by hand. Frameworks miss a value that was set by their own setter.
  const fill = (field, value, checked) => {
    if ((field.checked === true) !== checked) return field.click();
    Reflect.set(Object.getPrototypeOf(field), contentOf(field), value, field);
    for (const type of ['input', 'change']) field.dispatchEvent(new Event(type, { bubbles: true }));
  };
  // Some choices lead on at once: nobody would get back to them.
  let isJustFilled = false;
  const unfilled = new Map(filled.filter(([, were]) => were.some(Boolean)));
  const fillIn = () => {
    for (const [kind, alike] of fieldsByKind()) {
      const were = unfilled.get(kind);
      // Of rows that are more or fewer now, nobody knows which is which.
      if (were?.length !== alike.length) continue;
      unfilled.delete(kind);
      for (const [place, field] of alike.entries()) {
        if (!were[place]) continue;
        const [value, checked] = were[place];
        if (field[contentOf(field)] === value && (field.checked === true) === checked) continue;
        isJustFilled = true;
        writtenInto.add(field);
        fill(field, value, checked);
      }
    }
  };
  addEventListener('load', () => {
    fillIn();
    // Some frameworks draw their fields only then.
    const watcher = new MutationObserver(() => {
      if (touchedAt > 0 || !unfilled.size) watcher.disconnect();
      else fillIn();
    });
    if (unfilled.size) watcher.observe(document, { childList: true, subtree: true });
  });
  const leave = (told) => {
    if (!isJustFilled) tell({ changed: change(), passing: session(), wasTouched: touchedAt > 0, ...told });
  };
  addEventListener('message', ({ source, data }) => {
    if (source !== host.parent) return;
    if (data === '${TELL_FIELDS}') tellFields();
    if (data === '${GO_BACK}') history.back();
    if (!data?.passing) return;
    for (const name of Object.keys(itemsOf(sessionStorage))) delete sessionStorage[name];
    take(JSON.parse(data.passing), sessionStorage);
  });
  for (const kind of ['pointerdown', 'pointerup', 'mousedown', 'keydown', 'click'])
    addEventListener(kind, (event) => {
      if (!event.isTrusted) return;
      isJustFilled = false;
      // A script that presses a label makes a click that counts as true.
      if (kind !== 'click') {
        touchedAt = now();
        hasLooked = Storage.isRead;
      }
      later(tellInTime);
    }, true);
${LEADS_NOWHERE}
  const send = (form, submitter) => {
    if (leadsNowhere(form, submitter)) return;
    const address = new URL(givenBy('action', form, submitter), document.baseURI);
    const sent = String(new URLSearchParams(new FormData(form, submitter)));
    const isPost = givenBy('method', form, submitter).toLowerCase() === 'post';
    if (!isPost) address.search = sent;
    leave({ leavesTo: address.href, ...(isPost && { sent }) });
  };
  // The page hears of it, too: most only read what was filled in. Until then the form would open a window, which the
  // frame may not.
  addEventListener('submit', (event) => {
    const { target: form, submitter } = event;
    // It only closes a window inside the page.
    if ((submitter?.formMethod || form.method) === 'dialog') return;
    const target = form.getAttribute('target');
    form.setAttribute('target', '_blank');
    later(() => {
      if (target === null) form.removeAttribute('target');
      else form.setAttribute('target', target);
      if (!event.defaultPrevented) send(form, submitter);
    });
  }, true);
  HTMLFormElement.prototype.submit = function () { send(this); };
  ${watchLinks(`(event, place, address) => {
    // The page hears of the click, too: it may do something else, or store something for the next one. Until then the link
    // would open a window, which the frame may not.
    const link = event.target.closest?.('a:not([target]), a[download]');
    const isOurs = event.defaultPrevented || !link;
    if (isOurs) event.preventDefault();
    else link.setAttribute('target', '_blank');
    later(() => {
      link?.removeAttribute('target');
      if (event.defaultPrevented && !isOurs) return;
      if (place.startsWith('#')) location.replace('about:srcdoc' + place);
      // The frame would take it for another page.
      else if (place.startsWith('javascript:')) later(decodeURIComponent(place.slice(11)));
      else leave({ leavesTo: address });
    });
  }`)}
  // Each page has a frame of its own, in which no other one comes before it.
  history.back = () => leave({ leavesTo: '' });
  addEventListener('${MOVES}', ({ detail: steps }) => tell({ steps }));
  window.ReactNativeWebView = { postMessage: (text) => tell({ posted: String(text) }) };
}</script>`;
