import '@test/browserPage';
import { forceCloseDatabase } from 'fake-indexeddb';
import { answerOf, inDatabase } from './browserDatabase';
import { keyValueStorage } from './keyValueStorage.web';

const opening = jest.spyOn(indexedDB, 'open');

test('a database that does not open is waited for once, and used when it comes after all', async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });
  let isHeld = true;
  const holding = indexedDB.open('duriv', 1);
  holding.onupgradeneeded = () => {
    const texts = holding.result.createObjectStore('texts');
    const hold = () => {
      if (isHeld) texts.get('a').onsuccess = hold;
    };
    hold();
  };
  const first = expect(keyValueStorage.getItem('a')).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(10_000);
  await first;
  await expect(keyValueStorage.getAllKeys()).rejects.toThrow();

  isHeld = false;
  jest.useRealTimers();
  const keys = () => keyValueStorage.getAllKeys().catch(() => null);
  while (!(await keys())) await new Promise((resolve) => setTimeout(resolve, 5));
  expect(await keys()).toEqual([]);
});

test('a connection that the browser has ended is opened anew', async () => {
  await keyValueStorage.setItem('a', '1');
  forceCloseDatabase(opening.mock.results.at(-1)?.value.result);
  expect(await keyValueStorage.getItem('a')).toBe('1');
});

test('a page that was left holds on to nothing; what it writes at the very end is stored', async () => {
  await keyValueStorage.setItem('a', '1');
  let isKept = true;
  const endless = inDatabase('texts', 'readwrite', async (store) => {
    while (isKept) await answerOf(store.get('a'));
  });
  const ended = expect(endless).rejects.toThrow();
  await new Promise((resolve) => setTimeout(resolve, 20));
  dispatchEvent(Object.assign(new Event('pagehide'), { persisted: true }));
  const last = keyValueStorage.setItem('a', '2');
  await null;
  await null;
  dispatchEvent(new Event('visibilitychange'));
  await Promise.all([ended, last]);
  isKept = false;
  expect(await keyValueStorage.getItem('a')).toBe('2');
});
