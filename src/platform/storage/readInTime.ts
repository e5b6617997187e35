import type { TextStorage } from './textStorage';

const HALF_PATIENCE_MS = 4000;

/** The patience has two halves: a phone that slept through the first one still gets its answer during the second. */
export const inTime = <T>(answer: Promise<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    const giveUp = () => reject(new Error('The storage does not answer'));
    let timer = setTimeout(() => {
      timer = setTimeout(giveUp, HALF_PATIENCE_MS);
    }, HALF_PATIENCE_MS);
    answer.finally(() => clearTimeout(timer)).then(resolve, reject);
  });

/** Some devices never answer a read, and the whole start waits for some. */
export const readInTime = <Storage extends TextStorage>(storage: Storage): Storage => ({
  ...storage,
  getItem: (key) => inTime(storage.getItem(key)),
});
