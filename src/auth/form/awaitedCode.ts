import { useEffect, useRef, useState } from 'react';
import { parseJson } from '@/lib/parseJson';
import { anything, number, type Reader, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { appState } from '@/platform/system/appState';

const KEY = 'duriv.auth.awaitedCode';
const VALID_MS = 10 * 60_000;

const readStored = record({ place: text, at: number, about: anything });

export const forgetAwaitedCode = () => keyValueStorage.removeItem(KEY).catch(() => {});

/**
 * Remembers for what a form has requested a code, for instance the e-mail address. Stored on the device, because
 * Android may end the app while the user reads the code in another app. Null while no code is awaited.
 */
export function useAwaitedCode<Request>(formName: string, read: Reader<Request>) {
  const [request, setRequest] = useState<Request | null>(null);
  const hasLeft = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stored code is restored only when the form opens
  useEffect(() => {
    const restore = (json: string | null) => {
      const stored = readStored(parseJson(json ?? ''));
      if (stored?.place !== formName || Date.now() - stored.at > VALID_MS) return;
      const restored = read(stored.about) ?? null;
      setRequest((current) => current ?? restored);
    };
    void keyValueStorage.getItem(KEY).then(restore, () => {});
    return () => {
      // Android may also close the window behind another app, and opens the form again later.
      if (appState.current() !== 'active') return;
      hasLeft.current = true;
      void forgetAwaitedCode();
    };
  }, [formName]);

  const setAwaitedRequest = (next: Request | null) => {
    setRequest(next);
    if (next === null || hasLeft.current) return void forgetAwaitedCode();
    const stored = JSON.stringify({ place: formName, at: Date.now(), about: next });
    keyValueStorage.setItem(KEY, stored).catch(() => {});
  };
  return [request, setAwaitedRequest] as const;
}
