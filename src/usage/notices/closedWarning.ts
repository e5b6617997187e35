import { useEffect } from 'react';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const STORAGE_KEY = 'duriv.limitNotice.dismissed';

const closedKey = createStore<string | null>(null);
let isRead = false;

function readOnce() {
  if (isRead) return;
  isRead = true;
  void keyValueStorage
    .getItem(STORAGE_KEY)
    .catch(() => null)
    .then((key) => {
      if (closedKey.get() === null) closedKey.set(key ?? '');
    });
}

/** The key of the warning that the user has closed; "" if there is none, null until storage has been read. */
export function useClosedWarningKey(): string | null {
  useEffect(readOnce, []);
  return closedKey.use();
}

export function closeWarning(key: string) {
  closedKey.set(key);
  keyValueStorage.setItem(STORAGE_KEY, key).catch(() => {});
}
