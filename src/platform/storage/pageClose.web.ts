import { randomUuid } from '../system/random';

const PREFIX = 'duriv.lastMoment:';

/**
 * Stores a text when the page is closed or reloaded. A closing page can't wait for the database, so the text
 * goes to local storage, where another tab can find it, too.
 */
export function saveOnPageClose(textToSave: () => string | null) {
  const key = PREFIX + randomUuid();
  addEventListener('pagehide', () => {
    const text = textToSave();
    if (text !== null) localStorage.setItem(key, text);
  });
  // The page was restored from the browser's back/forward cache, so the text is still in memory.
  addEventListener('pageshow', () => localStorage.removeItem(key));
}

/** Returns and removes the texts of all pages that have ended. */
export function takeSavedOnPageClose(): readonly string[] {
  const keys = Object.keys(localStorage).filter((key) => key.startsWith(PREFIX));
  return keys.flatMap((key) => {
    const text = localStorage.getItem(key);
    localStorage.removeItem(key);
    return text ?? [];
  });
}
