import { useEffect, useState } from 'react';
import { session } from '@/api/session/session';
import type { PickedFile } from '@/files/pickedFile';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

/** A chosen or recorded file that isn't saved yet. It survives closing the page or the app. */
export function useKeptFile(name: string): [PickedFile | null, (file: PickedFile | null) => void] {
  useComposerDraftsReady();
  const [, redraw] = useState({});
  const ownerId = session.getUserId();
  const keep = (file: PickedFile | null) => {
    keepComposerDraft(ownerId, name, { ...emptyDraft(), files: file ? [file] : [] });
    redraw({});
  };
  return [readComposerDraft(ownerId, name)?.files[0] ?? null, keep];
}

/** Calls `onRestore` once when the page opens, if `keptFile` is left from the last time. */
export function useRestoredFile(keptFile: PickedFile | null, onRestore: (file: PickedFile) => unknown) {
  const isReady = useComposerDraftsReady();
  // biome-ignore lint/correctness/useExhaustiveDependencies: files that are chosen later weren't restored
  useEffect(() => {
    if (isReady && keptFile) onRestore(keptFile);
  }, [isReady]);
}
