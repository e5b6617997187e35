import { useEffect } from 'react';
import { api } from '@/api/api';
import type { WorkIcon } from '@/api/endpoints/work/works';
import { retryUntilAnswered } from '@/cache/queryRetries';
import { createStore } from '@/lib/store';

export type { WorkIcon } from '@/api/endpoints/work/works';

type WorkKind = 'app' | 'doc';
type Finding = { icon: WorkIcon | null; at: number };

export const WORK_ICON_BATCH_MS = 30;
/** Per request, for apps and for documents each. */
export const WORK_ICON_MAX_IDS = 100;
export const WORK_ICON_RETRY_MS = 60_000;

const keyOf = (kind: WorkKind, id: string) => `${kind}:${id}`;

/** By kind and id. An icon never changes, but may be added later. */
const findings = createStore<ReadonlyMap<string, Finding>>(new Map());

type Work = { kind: WorkKind; id: string };

/** Collects the icons for all cards that appear at the same time, so that one request loads them. */
let wanted: Map<string, Work> | null = null;

function note(works: readonly Work[], at: number, icons?: Awaited<ReturnType<typeof api.getWorkIcons>>) {
  const next = new Map(findings.get());
  for (const { kind, id } of works) next.set(keyOf(kind, id), { icon: icons?.[kind][id] ?? null, at });
  findings.set(next);
}

async function fetchIcons(works: readonly Work[]): Promise<void> {
  const askedAt = Date.now();
  // Marks the icons as requested, so that cards that appear meanwhile don't ask again.
  note(works, askedAt);
  const isNewest = () => works.some(({ kind, id }) => findings.get().get(keyOf(kind, id))?.at === askedAt);
  const idsOf = (kind: WorkKind) => works.filter((work) => work.kind === kind).map(({ id }) => id);
  const read = () => api.getWorkIcons(idsOf('app'), idsOf('doc'));
  const icons = await retryUntilAnswered(read, isNewest).catch(() => undefined);
  if (icons) note(works, Date.now(), icons);
}

function fetchWanted() {
  const works = [...(wanted?.values() ?? [])];
  wanted = null;
  const apps = works.filter(({ kind }) => kind === 'app');
  const docs = works.filter(({ kind }) => kind === 'doc');
  while (apps.length || docs.length) {
    void fetchIcons([...apps.splice(0, WORK_ICON_MAX_IDS), ...docs.splice(0, WORK_ICON_MAX_IDS)]);
  }
}

function want(kind: WorkKind, id: string) {
  const key = keyOf(kind, id);
  const known = findings.get().get(key);
  if (known && (known.icon || Date.now() - known.at <= WORK_ICON_RETRY_MS)) return;
  if (!wanted) {
    wanted = new Map();
    setTimeout(fetchWanted, WORK_ICON_BATCH_MS);
  }
  wanted.set(key, { kind, id });
}

export function useWorkIcon(kind: WorkKind | '', id: string): WorkIcon | null {
  const icon = findings.use((all) => (kind && all.get(keyOf(kind, id))?.icon) || null);
  useEffect(() => {
    if (kind && id) want(kind, id);
  }, [kind, id]);
  return icon;
}
