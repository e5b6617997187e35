import { useEffect } from 'react';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const KEY = 'qel.voice-call.prefs.v1';

export type VoiceCallPrefs = {
  /** A voice chosen before choices were saved on the server. Empty once it has been moved there. */
  voice: string;
  /** Stored unchanged, but not used. */
  picked: boolean;
  /** Calls continue while the app is in the background. */
  background: boolean;
};

const prefs = createStore<VoiceCallPrefs>({ voice: '', picked: false, background: true });

let load: Promise<void> | undefined;

function read(): Promise<void> {
  load ??= keyValueStorage.getItem(KEY).then(
    (text) => {
      const stored = parseJson(text ?? '');
      if (!isRecord(stored)) return;
      prefs.set({
        voice: typeof stored.voice === 'string' ? stored.voice : '',
        picked: stored.picked === true,
        background: stored.background !== false,
      });
    },
    () => {},
  );
  return load;
}

export async function loadVoiceCallPrefs(): Promise<VoiceCallPrefs> {
  await read();
  return prefs.get();
}

export async function setVoiceCallPrefs(patch: Partial<VoiceCallPrefs>): Promise<VoiceCallPrefs> {
  await read();
  prefs.set({ ...prefs.get(), ...patch });
  await keyValueStorage.setItem(KEY, JSON.stringify(prefs.get())).catch(() => {});
  return prefs.get();
}

export function useVoiceCallPrefs(): VoiceCallPrefs {
  useEffect(() => void read(), []);
  return prefs.use();
}
