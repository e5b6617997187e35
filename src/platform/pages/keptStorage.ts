/** Much is stored a moment after the touch, and whoever then leaves at once takes the page away. */
const LOOKS_EVERY_MS = 100;

/** In a millisecond. The page around passes on only so much in a second: after a long text the next one waits for its turn. */
const MOST_STORED = 400;

/** An event: the page is about to go. */
export const ENDS = 'duriv:ends';

/** The same, said by the app, and by the page when it is ready for that. */
export const LAST_WORDS = 'last words';

/** Said by the app: the page is there again, or has never gone. */
export const GOES_ON = 'goes on';

/** Whoever has more to say is taken away all the same. On a slow machine, a few photos take seconds. */
export const SAID_WITHIN_MS = 10_000;

/**
 * Within a script that comes before those of a page: gives it what it had stored, and what was in its session, and hands
 * on what it changes, as JSON of texts by name. It hears what the same page changes in other windows. The script says `tellStored(changed)` and `answer(words)`, and is strict: no page gets hold of it.
 */
export const keepingStorage = (stored: string) => `
  const now = Date.now;
  const { stringify } = JSON;
  // Several windows may have stored more than there is room for: all of it comes back.
  const take = (items, storage = localStorage) => Object.defineProperties(storage, Object.getOwnPropertyDescriptors(items));
  // Items may have the names of what a storage can do, and the page may have changed that.
  const itemsOf = (storage) => Object.fromEntries(Object.entries(Object.getOwnPropertyDescriptors(storage)).map(([name, { value }]) => [name, value]));
  // A page that opens itself anew finds what it had in its frame's name.
  const [lasting, passing] = JSON.parse(window.name || ${JSON.stringify(stored).replaceAll('<', '\\u003c')});
  take(lasting);
  take(passing, sessionStorage);
  window.name = '';
  let known = itemsOf(localStorage);
  let toldAt = -Infinity;
  let toldLength = 0;
  const change = () => {
    const items = itemsOf(localStorage);
    const names = Object.keys({ ...known, ...items }).filter((name) => items[name] !== known[name]);
    known = items;
    if (!names.length) return null;
    const changed = stringify(Object.fromEntries(names.map((name) => [name, items[name] === undefined ? null : items[name]])));
    toldAt = now();
    toldLength = changed.length;
    return changed;
  };
  const tellChange = () => {
    const changed = change();
    if (changed) tellStored(changed);
  };
  let hasEnded = false;
  const tellInTime = () => {
    // Nobody listens to a page that sleeps: it tells what it has stored meanwhile when somebody is back.
    if (!hasEnded && now() - toldAt >= toldLength / ${MOST_STORED}) tellChange();
  };
  setInterval(tellInTime, ${LOOKS_EVERY_MS});
  const keepAll = () => {
    tellChange();
    window.name = stringify([itemsOf(localStorage), itemsOf(sessionStorage)]);
  };
  const lastWords = [[window, 'beforeunload'], [window, 'pagehide'], [document, 'visibilitychange']];
  for (const [, type] of lastWords)
    addEventListener(type, (event) => {
      if (hasEnded) event.stopImmediatePropagation();
      if (type === 'beforeunload') keepAll();
    }, true);
  // Many pages store something as they go, when they reach nobody any more: so they hear of it before.
  addEventListener('${ENDS}', () => {
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: 'hidden' });
    for (const [place, type] of lastWords) place.dispatchEvent(new Event(type, { bubbles: true }));
    hasEnded = true;
    keepAll();
  });
  const around = parent;
  addEventListener('message', ({ source, data }) => {
    if (source !== around.parent) return;
    if (data === '${LAST_WORDS}') {
      // The page may have changed how that is done.
      try {
        dispatchEvent(new Event('${ENDS}'));
      } finally {
        answer(data);
      }
    }
    if (data === '${GOES_ON}' && hasEnded) {
      hasEnded = false;
      delete document.visibilityState;
      document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
      answer(data);
    }
    if (!data?.changed) return;
    for (const [key, newValue] of Object.entries(data.changed)) {
      if (newValue === null) delete localStorage[key];
      else take({ [key]: newValue });
      known[key] = newValue ?? undefined;
      dispatchEvent(new StorageEvent('storage', { key, newValue }));
    }
  });`;
