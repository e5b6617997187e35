import { useEffect } from 'react';
import { api } from '@/api/api';
import type { WorkIcon } from '@/api/endpoints/work/works';
import { retryUntilAnswered } from '@/cache/queryRetries';
import { createStore } from '@/lib/store';

export type { WorkIcon } from '@/api/endpoints/work/works';

type WorkKind = 'app' | 'doc';
/** `icon` is null while it is being loaded, or if there is none. */
type LoadedIcon = { icon: WorkIcon | null; at: number };

export const WORK_ICON_BATCH_MS = 30;
/** Per request, for apps and for documents each. */
export const WORK_ICON_MAX_IDS = 100;
export const WORK_ICON_RETRY_MS = 60_000;

const keyOf = (kind: WorkKind, id: string) => `${kind}:${id}`;

/** By kind and id. An icon never changes, but may be added later. */
const iconsByKey = createStore<ReadonlyMap<string, LoadedIcon>>(new Map());

type Work = { kind: WorkKind; id: string };

/** Collects the icons for all cards that appear at the same time, so that one request loads them. */
let batch: Map<string, Work> | null = null;

function storeIcons(
  works: readonly Work[],
  at: number,
  icons?: Awaited<ReturnType<typeof api.getWorkIcons>>,
) {
  const next = new Map(iconsByKey.get());
  for (const { kind, id } of works) next.set(keyOf(kind, id), { icon: icons?.[kind][id] ?? null, at });
  iconsByKey.set(next);
}

async function fetchIcons(works: readonly Work[]): Promise<void> {
  const requestedAt = Date.now();
  // Marks the icons as requested, so that cards that appear meanwhile don't ask again.
  storeIcons(works, requestedAt);
  const isNewest = () =>
    works.some(({ kind, id }) => iconsByKey.get().get(keyOf(kind, id))?.at === requestedAt);
  const idsOf = (kind: WorkKind) => works.filter((work) => work.kind === kind).map(({ id }) => id);
  const read = () => api.getWorkIcons(idsOf('app'), idsOf('doc'));
  const icons = await retryUntilAnswered(read, isNewest).catch(() => undefined);
  if (icons) storeIcons(works, Date.now(), icons);
}

/** Loads the icons that were requested since the last batch. */
function fetchBatch() {
  const works = [...(batch?.values() ?? [])];
  batch = null;
  const apps = works.filter(({ kind }) => kind === 'app');
  const docs = works.filter(({ kind }) => kind === 'doc');
  while (apps.length || docs.length) {
    void fetchIcons([...apps.splice(0, WORK_ICON_MAX_IDS), ...docs.splice(0, WORK_ICON_MAX_IDS)]);
  }
}

function requestIcon(kind: WorkKind, id: string) {
  const key = keyOf(kind, id);
  const loaded = iconsByKey.get().get(key);
  if (loaded && (loaded.icon || Date.now() - loaded.at <= WORK_ICON_RETRY_MS)) return;
  if (!batch) {
    batch = new Map();
    setTimeout(fetchBatch, WORK_ICON_BATCH_MS);
  }
  batch.set(key, { kind, id });
}

/** `id`: "" for a work without an icon of its own. */
export function useWorkIcon(kind: WorkKind, id: string): WorkIcon | null {
  const icon = iconsByKey.use((all) => all.get(keyOf(kind, id))?.icon ?? null);
  useEffect(() => {
    if (id) requestIcon(kind, id);
  }, [kind, id]);
  return icon;
}
