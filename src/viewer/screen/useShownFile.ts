import { useMemo, useState } from 'react';
import { restoredVersion } from '@/files/fileVersions';
import { revisionOf, withRevision } from '@/files/viewerTarget';
import type { PreparedViewerItem } from '../prepareItem';

type Chosen = { of: string; revision: number };

export function useShownFile(item: PreparedViewerItem) {
  const [chosen, setChosen] = useState<Chosen | null>(null);
  const [attempt, setAttempt] = useState(0);
  const [missing, setMissing] = useState<ReadonlyMap<string, number>>(new Map());

  const own = chosen?.of === item.uri ? chosen.revision : null;
  const revision = own ?? revisionOf(item.uri) ?? restoredVersion(item.fileId);
  const file = useMemo(() => {
    if (!item.fileId) return item;
    const pin = (address: string) => withRevision(address, revision);
    return { ...item, uri: pin(item.uri), pages: item.pages.map(pin) };
  }, [item, revision]);

  return {
    file,
    revision,
    chooseRevision: (next: number) => setChosen({ of: item.uri, revision: next }),
    attempt,
    retry() {
      setMissing(new Map());
      setAttempt(attempt + 1);
    },
    gone: missing.get(file.uri) ?? 0,
    noteGone: (status: number, uri = file.uri) => setMissing((known) => new Map(known).set(uri, status)),
  };
}
