const KEY = 'duriv.lastMoment';

/** A page that ends can't wait for the database: its last words go where they are written at once. */
export const keepAtTheEnd = (lastWords: () => string | null) =>
  addEventListener('pagehide', () => {
    const words = lastWords();
    if (words !== null) sessionStorage.setItem(KEY, words);
  });

/** What was handed over then. Once. */
export function takeFromTheEnd(): string | null {
  const words = sessionStorage.getItem(KEY);
  sessionStorage.removeItem(KEY);
  return words;
}
