import type { QueryKey } from '@tanstack/react-query';
import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
import { readJson, writeSafely } from '@/cache/safeFiles';
import { stableFileName } from '@/cache/stableFileName';
import { storedJson } from '@/cache/storedJson';
import { THREADS_PAGE } from '@/conversations/threads/threadsWindow';
import { isRecord } from '@/lib/isRecord';
import { createTurns } from '@/lib/turns';
import { documentFolder, listFolder, removeFile } from '@/platform/fileSystem';
import { sanitizePersistedMessageHistory, sanitizePersistedRoomSnapshot } from './persistedCopies';
import { normalizePersistedQueryState, persistedConversationIds } from './snapshotChoice';

export const RQ_PERSIST_KEY = 'duriv.rq-cache';
const FOLDER = `${documentFolder}${RQ_PERSIST_KEY}/`;
const INDEX = 'index.json';
/** Raised when thread lists change their shape: older ones are then not restored. */
const SIDEBAR_CONTEXT_VERSION = 1;
const SIDEBAR_KINDS: readonly unknown[] = ['threads', 'conversations'];

type Queries = PersistedClient['clientState']['queries'];
type StoredQuery = Queries[number];

/**
 * The snapshot is a folder with one file per answer and an index: a write costs what changed, not the whole
 * cache. What each file holds is known by the data object it was written from.
 */
let written = new Map<string, unknown>();
const inTurn = createTurns();
/** Raised by every removal: an older restore must not bring the answers back. */
let removals = 0;

const fileOf = (query: { queryHash: string }) => `${stableFileName(query.queryHash)}.json`;

function storedData([kind]: QueryKey, data: unknown): unknown {
  if (kind === 'messages') return sanitizePersistedMessageHistory(data);
  if (kind === 'room-messages') return sanitizePersistedRoomSnapshot(data);
  if (kind === 'threads' && isRecord(data) && Array.isArray(data.threads)) {
    return { ...data, threads: data.threads.slice(0, THREADS_PAGE) };
  }
  return data;
}

/** Without the messages of all chats but a few. */
function chosen(queries: Queries): Queries {
  const chatOf = ({ queryKey: [kind, id] }: StoredQuery) => (kind === 'messages' ? String(id ?? '') : null);
  const kept = persistedConversationIds(
    queries.flatMap((query) => {
      const id = chatOf(query);
      return id === null ? [] : [{ id, updatedAt: query.state.dataUpdatedAt }];
    }),
  );
  return queries.filter((query) => {
    const id = chatOf(query);
    return id === null || kept.has(id);
  });
}

async function removeAll(): Promise<void> {
  written = new Map();
  await removeFile(FOLDER);
}

async function write({ clientState, ...client }: PersistedClient): Promise<void> {
  const queries = chosen(clientState.queries);
  if (!queries.length) return removeAll();
  for (const { queryKey, queryHash, state } of queries) {
    const file = fileOf({ queryHash });
    if (written.has(file) && written.get(file) === state.data) continue;
    await writeSafely(FOLDER + file, storedJson({ queryHash, data: storedData(queryKey, state.data) }));
    written.set(file, state.data);
  }

  const index = queries.map(({ state, ...query }) => ({
    ...query,
    state: { ...normalizePersistedQueryState(state), data: undefined },
  }));
  await writeSafely(
    FOLDER + INDEX,
    storedJson({ ...client, sidebarContextVersion: SIDEBAR_CONTEXT_VERSION, queries: index }),
  );

  const current = new Set(queries.map(fileOf));
  for (const file of [...written.keys()].filter((known) => !current.has(known))) {
    written.delete(file);
    await removeFile(FOLDER + file);
  }
}

const isStoredQuery = (value: unknown): value is StoredQuery =>
  isRecord(value) &&
  Array.isArray(value.queryKey) &&
  typeof value.queryHash === 'string' &&
  isRecord(value.state) &&
  typeof value.state.dataUpdatedAt === 'number';

async function withData(query: StoredQuery): Promise<StoredQuery | null> {
  const file = await readJson(FOLDER + fileOf(query));
  return isRecord(file) && file.queryHash === query.queryHash && 'data' in file
    ? { ...query, state: { ...query.state, data: file.data } }
    : null;
}

async function read(): Promise<PersistedClient | undefined> {
  const startedAt = removals;
  const index = await readJson(FOLDER + INDEX);
  if (!isRecord(index) || !Array.isArray(index.queries)) return undefined;
  const { timestamp, buster, sidebarContextVersion } = index;
  if (typeof timestamp !== 'number' || typeof buster !== 'string') return undefined;

  const wanted = index.queries
    .filter(isStoredQuery)
    .filter(
      ({ queryKey: [kind] }) =>
        sidebarContextVersion === SIDEBAR_CONTEXT_VERSION || !SIDEBAR_KINDS.includes(kind),
    );
  const queries = (await Promise.all(wanted.map(withData))).filter((query) => query !== null);
  if (removals !== startedAt) return undefined;

  written = new Map(queries.map((query) => [fileOf(query), query.state.data]));
  await sweep();
  return { timestamp, buster, clientState: { queries, mutations: [] } };
}

/** Removes files that no index names: a crash came between them and their index. */
async function sweep(): Promise<void> {
  const names = await listFolder(FOLDER).catch(() => []);
  const strays = names.filter((name) => name !== INDEX && !written.has(name));
  await Promise.allSettled(strays.map((name) => removeFile(FOLDER + name)));
}

export const persister: Persister = {
  persistClient: (client) => inTurn(() => write(client)),
  restoreClient: () => inTurn(read),
  removeClient() {
    removals += 1;
    return inTurn(removeAll);
  },
};
