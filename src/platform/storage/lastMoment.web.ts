import { randomUuid } from '../system/random';

const PREFIX = 'duriv.lastMoment:';

/**
 * A page that ends can't wait for the database: its last words go where they are written at once. They outlast their
 * tab, since whoever closes it may go on in another.
 */
export function keepAtTheEnd(lastWords: () => string | null) {
  const key = PREFIX + randomUuid();
  addEventListener('pagehide', () => {
    const words = lastWords();
    if (words !== null) localStorage.setItem(key, words);
  });
  // The browser has kept the page, which goes on.
  addEventListener('pageshow', () => localStorage.removeItem(key));
}

/** What was handed over then, by each page that has ended since. Once. */
export function takeFromTheEnd(): readonly string[] {
  const keys = Object.keys(localStorage).filter((key) => key.startsWith(PREFIX));
  return keys.flatMap((key) => {
    const words = localStorage.getItem(key);
    localStorage.removeItem(key);
    return words ?? [];
  });
}
