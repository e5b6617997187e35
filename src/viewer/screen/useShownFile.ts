import { useMemo, useState } from 'react';
import { restoredVersion } from '@/files/fileVersions';
import { revisionOf, withRevision } from '@/files/viewerTarget';
import type { PreparedViewerItem } from '../prepareItem';

type ChosenRevision = { uri: string; revision: number };

/** The file in the version that the user has chosen, and whether the server still has it. */
export function useShownFile(item: PreparedViewerItem) {
  const [chosenRevision, setChosenRevision] = useState<ChosenRevision | null>(null);
  const [attempt, setAttempt] = useState(0);
  const [goneStatuses, setGoneStatuses] = useState<ReadonlyMap<string, number>>(new Map());

  const chosenHere = chosenRevision?.uri === item.uri ? chosenRevision.revision : null;
  const revision = chosenHere ?? revisionOf(item.uri) ?? restoredVersion(item.fileId);
  const file = useMemo(() => {
    if (!item.fileId) return item;
    const addRevision = (address: string) => withRevision(address, revision);
    return { ...item, uri: addRevision(item.uri), pages: item.pages.map(addRevision) };
  }, [item, revision]);

  return {
    file,
    revision,
    chooseRevision: (next: number) => setChosenRevision({ uri: item.uri, revision: next }),
    attempt,
    retry() {
      setGoneStatuses(new Map());
      setAttempt(attempt + 1);
    },
    /** 404 or 410 if the file is gone, otherwise 0. */
    goneStatus: goneStatuses.get(file.uri) ?? 0,
    markGone: (status: number, uri = file.uri) => setGoneStatuses((known) => new Map(known).set(uri, status)),
  };
}
