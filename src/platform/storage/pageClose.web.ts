import { randomUuid } from '../system/random';

const PREFIX = 'duriv.lastMoment:';

/** A closing page can't wait for IndexedDB, so the text goes to local storage. */
export function saveOnPageClose(textToSave: () => string | null) {
  const key = PREFIX + randomUuid();
  addEventListener('pagehide', () => {
    const text = textToSave();
    if (text !== null) localStorage.setItem(key, text);
  });
  // The browser restored the page from its back/forward cache, so the text is still in memory.
  addEventListener('pageshow', () => localStorage.removeItem(key));
}

/** Returns the texts that earlier pages saved, once. */
export function takeSavedOnPageClose(): readonly string[] {
  const keys = Object.keys(localStorage).filter((key) => key.startsWith(PREFIX));
  return keys.flatMap((key) => {
    const text = localStorage.getItem(key);
    localStorage.removeItem(key);
    return text ?? [];
  });
}
