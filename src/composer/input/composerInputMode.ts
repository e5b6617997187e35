import { useEffect } from 'react';
import { createQueue } from '@/lib/queue';
import { createStore } from '@/lib/store';
import { secureStorage } from '@/platform/storage/secureStorage';

const KEY = 'duriv.composer.input-mode';

/**
 * True: the composer shows the button for speaking; false: the text field. All composers that offer both
 * share this mode.
 */
const voice = createStore(true);

/** True once the stored mode is loaded or the user has chosen one, so that a late read changes nothing. */
let known = false;
let reading = false;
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
