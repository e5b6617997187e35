import { useEffect } from 'react';
import { createQueue } from '@/lib/queue';
import { createStore } from '@/lib/store';
import { secureStorage } from '@/platform/storage/secureStorage';

const KEY = 'duriv.composer.input-mode';

/**
 * True: the composer shows the button for speaking; false: the text field. All composers that offer both
 * share this mode.
 */
const isVoiceMode = createStore(true);

/** True once the stored mode is loaded or the user has chosen one, so that a late read changes nothing. */
let isDecided = false;
let isReading = false;
const writeInTurn = createQueue();

async function restore() {
  if (isDecided || isReading) return;
  isReading = true;
  const stored = await secureStorage.getItem(KEY).catch(() => null);
  isReading = false;
  if (isDecided) return;
  isDecided = true;
  isVoiceMode.set(stored !== 'keyboard');
}

function setVoiceMode(next: boolean | ((current: boolean) => boolean)) {
  const mode = typeof next === 'function' ? next(isVoiceMode.get()) : next;
  isDecided = true;
  isVoiceMode.set(mode);
  writeInTurn(() => secureStorage.setItem(KEY, mode ? 'voice' : 'keyboard')).catch(() => {});
}

export function useComposerInputMode() {
  useEffect(() => void restore(), []);
  return [isVoiceMode.use(), setVoiceMode] as const;
}
