import { useEffect } from 'react';
import { createQueue } from '@/lib/queue';
import { createStore } from '@/lib/store';
import { secureStorage } from '@/platform/storage/secureStorage';

const KEY = 'duriv.composer.input-mode';

/** True: people speak; false: they type. One for all composers that offer both. */
const voice = createStore(true);

/** The stored mode was read, or somebody chose one: a read that comes late changes nothing then. */
let known = false;
let reading = false;
/** One write after the other, so that the newest choice is the one that stays. */
const inTurn = createQueue();

async function restore() {
  if (known || reading) return;
  reading = true;
  const stored = await secureStorage.getItem(KEY).catch(() => null);
  reading = false;
  if (known) return;
  known = true;
  voice.set(stored !== 'keyboard');
}

function choose(next: boolean | ((current: boolean) => boolean)) {
  const mode = typeof next === 'function' ? next(voice.get()) : next;
  known = true;
  voice.set(mode);
  inTurn(() => secureStorage.setItem(KEY, mode ? 'voice' : 'keyboard')).catch(() => {});
}

export function useComposerInputMode() {
  useEffect(() => void restore(), []);
  return [voice.use(), choose] as const;
}
