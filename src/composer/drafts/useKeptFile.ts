import { useEffect, useState } from 'react';
import { session } from '@/api/session/session';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

/** What was chosen or recorded and not saved yet. It is still there when the page or the app was closed. */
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

/** For a page that goes on with the file as soon as it opens. */
export function useLeftFile(left: PickedFile | null, take: (file: PickedFile) => unknown) {
  const isReady = useComposerDraftsReady();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what was there when the page opened
  useEffect(() => {
    if (isReady && left) take(left);
  }, [isReady]);
}
