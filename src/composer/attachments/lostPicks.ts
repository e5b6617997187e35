import { useEffect } from 'react';
import { session } from '@/api/session/session';
import type { PickedFile } from '@/files/pickedFile';
import { parseJson } from '@/lib/parseJson';
import { number, record, text } from '@/lib/readers';
import { interruptedPick } from '@/platform/files/systemPickers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { filesOfLostPick } from './pickers';

const KEY = 'duriv.openPicker';
const readOpenPicker = record({ place: text, userId: text, openedAt: number });

/**
 * Opens a picker or the camera. Android may end the app meanwhile: after the restart, `takeLostPick` returns
 * the chosen files for the same `place`, such as "avatar" or "post".
 */
export async function pickFor<T>(place: string, pick: () => Promise<T>): Promise<T> {
  const openedPicker = { place, userId: session.getUserId() ?? '', openedAt: Date.now() };
  // Not awaited, because browsers only open a picker directly after the tap.
  void keyValueStorage.setItem(KEY, JSON.stringify(openedPicker)).catch(() => {});
  try {
    return await pick();
  } finally {
    void keyValueStorage.removeItem(KEY).catch(() => {});
  }
}

/** Returns the files that were chosen for `place` after Android had ended the app, but only once. Never fails. */
export async function takeLostPick(place: string): Promise<readonly PickedFile[]> {
  try {
    const openedPicker = readOpenPicker(parseJson((await keyValueStorage.getItem(KEY)) ?? ''));
    if (openedPicker?.place !== place || openedPicker.userId !== session.getUserId()) return [];
    await keyValueStorage.removeItem(KEY);
    return filesOfLostPick(await interruptedPick(openedPicker.openedAt));
  } catch {
    return [];
  }
}

export function useLostPick(place: string, onFiles: (files: readonly PickedFile[]) => unknown) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: files can only be lost before the screen opens
  useEffect(() => {
    void takeLostPick(place).then((files) => files.length && onFiles(files));
  }, [place]);
}
