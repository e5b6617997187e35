import { useEffect } from 'react';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const KEY = 'qel.voice-call.captions.v1';
const OFF = '0';

const captions = createStore(true);
let isKnown = false;

async function load() {
  if (isKnown) return;
  const stored = await keyValueStorage.getItem(KEY).catch(() => null);
  // The user may have toggled captions while the setting was loading.
  if (!isKnown) captions.set(stored !== OFF);
  isKnown = true;
}

export function useCaptionsOn(): boolean {
  useEffect(() => void load(), []);
  return captions.use();
}

export function toggleCaptions() {
  isKnown = true;
  captions.set(!captions.get());
  keyValueStorage.setItem(KEY, captions.get() ? '1' : OFF).catch(() => {});
}
