import { useEffect } from 'react';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const STORAGE_KEY = 'duriv.limitNotice.dismissed';

const closed = createStore<string | null>(null);
let isRead = false;

function readOnce() {
  if (isRead) return;
  isRead = true;
  void keyValueStorage
    .getItem(STORAGE_KEY)
    .catch(() => null)
    .then((key) => {
      if (closed.get() === null) closed.set(key ?? '');
    });
}

export function useClosedWarning(): string | null {
  useEffect(readOnce, []);
  return closed.use();
}

export function closeWarning(key: string) {
  closed.set(key);
  keyValueStorage.setItem(STORAGE_KEY, key).catch(() => {});
}
