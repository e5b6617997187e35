import { useEffect, useState } from 'react';
import { parseJson } from '@/lib/parseJson';
import { anything, number, type Reader, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const KEY = 'duriv.auth.awaitedCode';
const VALID_MS = 10 * 60_000;

const readKept = record({ place: text, at: number, about: anything });

export const forgetAwaitedCode = () => keyValueStorage.removeItem(KEY).catch(() => {});

/**
 * What the awaited code was requested for; null while no code is awaited. Stored on the device, because
 * Android may end the app while the user reads the code in another app.
 */
export function useAwaitedCode<About>(place: string, read: Reader<About>) {
  const [about, setAbout] = useState<About | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stored code is restored only when the form opens
  useEffect(() => {
    const take = (stored: string | null) => {
      const kept = readKept(parseJson(stored ?? ''));
      if (kept?.place !== place || Date.now() - kept.at > VALID_MS) return;
      const found = read(kept.about) ?? null;
      setAbout((now) => now ?? found);
    };
    void keyValueStorage.getItem(KEY).then(take, () => {});
  }, [place]);

  const setAwaited = (next: About | null) => {
    setAbout(next);
    if (next === null) void forgetAwaitedCode();
    else
      void keyValueStorage
        .setItem(KEY, JSON.stringify({ place, at: Date.now(), about: next }))
        .catch(() => {});
  };
  return [about, setAwaited] as const;
}
