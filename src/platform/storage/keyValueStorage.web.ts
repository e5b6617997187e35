/*
 * Keeps texts by key in the 'texts' store of IndexedDB, where change serves the methods that write
 * and the others read.
 */
import { inDatabase, resultOf } from './browserDatabase';
import type { KeyValueStorage } from './textStorage';

const change = (work: (store: IDBObjectStore) => void) =>
  inDatabase('texts', 'readwrite', async (store) => work(store));

/** IndexedDB, because local storage is too small. */
export const keyValueStorage: KeyValueStorage = {
  async getItem(key) {
    const value: unknown = await inDatabase('texts', 'readonly', (store) => resultOf(store.get(key)));
    // A missing key gives undefined, which becomes null; an empty text is still a text.
    return typeof value === 'string' ? value : null;
  },
  setItem: (key, value) => change((store) => store.put(value, key)),
  removeItem: (key) => change((store) => store.delete(key)),
  async getAllKeys() {
    const keys = await inDatabase('texts', 'readonly', (store) => resultOf(store.getAllKeys()));
    return keys.map(String);
  },
  removeMany: (keys) =>
    change((store) => {
      // One piece of work covers all keys. Deleting a key that isn't there is no error in
      // IndexedDB.
      for (const key of keys) store.delete(key);
    }),
};
