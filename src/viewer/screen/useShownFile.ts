import { useEffect, useMemo, useState } from 'react';
import { revisionOf, withRevision } from '@/files/viewerTarget';
import type { PreparedViewerItem } from '../prepareItem';
import type { VersionList } from './useFileVersions';

/**
 * After this time, the file is shown without waiting for the list of versions, even if it may not be the
 * newest one.
 */
const LONGEST_WAIT_MS = 1500;

type Chosen = { of: string; revision: number | null };

export function useShownFile(item: PreparedViewerItem, list: VersionList) {
  const [chosen, setChosen] = useState<Chosen | null>(null);
  const [asGiven, setAsGiven] = useState<string | null>(null);
  const [attempt, setAttempt] = useState(0);
  const [missing, setMissing] = useState<ReadonlyMap<string, number>>(new Map());

  const own = chosen?.of === item.uri ? chosen : null;
  const wanted = own ? own.revision : revisionOf(item.uri);
  // The newest version is requested by its number, because the cached file without a number may be older.
  const isNewest = wanted === null && asGiven !== item.uri;
  const revision = isNewest && list.items.length > 1 ? list.newest : wanted;
  const waits = isNewest && list.isComing;
  useEffect(() => {
    if (!waits) return;
    const timer = setTimeout(() => setAsGiven(item.uri), LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [waits, item.uri]);

  const file = useMemo(() => {
    if (!item.fileId) return item;
    const pin = (address: string) => withRevision(address, revision);
    return { ...item, uri: pin(item.uri), pages: item.pages.map(pin) };
  }, [item, revision]);

  return {
    file,
    waits,
    revision,
    chooseRevision(next: number | null) {
      setAsGiven(null);
      setChosen({ of: item.uri, revision: next });
    },
    attempt,
    retry() {
      setMissing(new Map());
      setAttempt(attempt + 1);
    },
    gone: missing.get(file.uri) ?? 0,
    noteGone: (status: number, uri = file.uri) => setMissing((known) => new Map(known).set(uri, status)),
  };
}
