import { useEffect, useState } from 'react';
import { session } from '@/api/session/session';
import type { PickedFile } from '@/files/pickedFile';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

/** A chosen or recorded file that isn't saved yet. It survives closing the page or the app. */
export function useKeptFile(name: string): [PickedFile | null, (file: PickedFile | null) => void] {
  useComposerDraftsReady();
  const [, drawAgain] = useState({});
  const ownerId = session.getUserId();
  const keep = (file: PickedFile | null) => {
    keepComposerDraft(ownerId, name, { ...emptyDraft(), files: file ? [file] : [] });
    drawAgain({});
  };
  return [readComposerDraft(ownerId, name)?.files[0] ?? null, keep];
}

/** Calls `take` as soon as the page opens, with the file that was there when the page was last closed. */
export function useLeftFile(left: PickedFile | null, take: (file: PickedFile) => unknown) {
  const isReady = useComposerDraftsReady();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what was there when the page opened
  useEffect(() => {
    if (isReady && left) take(left);
  }, [isReady]);
}
