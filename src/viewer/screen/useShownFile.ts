import { useMemo, useState } from 'react';
import { revisionOf, withRevision } from '@/files/viewerTarget';
import type { PreparedViewerItem } from '../prepareItem';

/** A file in the version on show, how often it was tried, and whether the server still has it. */
export function useShownFile(item: PreparedViewerItem) {
  const [chosen, setChosen] = useState<{ of: string; revision: number | null } | null>(null);
  const [attempt, setAttempt] = useState(0);
  const [missing, setMissing] = useState<ReadonlyMap<string, number>>(new Map());

  const revision = chosen?.of === item.uri ? chosen.revision : revisionOf(item.uri);
  const file = useMemo(() => {
    if (!item.fileId) return item;
    const pin = (address: string) => withRevision(address, revision);
    return { ...item, uri: pin(item.uri), pages: item.pages.map(pin) };
  }, [item, revision]);

  return {
    file,
    revision,
    chooseRevision: (next: number | null) => setChosen({ of: item.uri, revision: next }),
    attempt,
    retry() {
      setMissing(new Map());
      setAttempt(attempt + 1);
    },
    /** 404, 410, or 0 while nothing is known of it. */
    gone: missing.get(file.uri) ?? 0,
    /** In a gallery it may be the picture beside the one on show. */
    noteGone: (status: number, uri = file.uri) => setMissing((known) => new Map(known).set(uri, status)),
  };
}
