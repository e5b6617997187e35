import type { QueryKey } from '@tanstack/react-query';
import type { PersistedClient, Persister } from '@tanstack/react-query-persist-client';
import { THREADS_PAGE } from '@/api/records/threads';
import { session } from '@/api/session/session';
import { sanitizePersistedMessageHistory } from '@/cache/messages/persistedCopies';
import { storedJson } from '@/cache/storedJson';
import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';
import { stableFileName } from '@/lib/stableFileName';
import { documentFolder, listFolder, removeFile } from '@/platform/files/fileSystem';
import { readJson, writeSafely } from '@/platform/files/safeFiles';
import { normalizePersistedQueryState, persistedConversationIds } from './snapshotChoice';

export const RQ_PERSIST_KEY = 'duriv.rq-cache';
const FOLDER = `${documentFolder}${RQ_PERSIST_KEY}/`;
/**
 * One folder per account, so that nobody gets another account's answers, even if the app ends while accounts
 * change.
 */
const accountFolder = () => `${FOLDER}${stableFileName(session.getUserId() ?? '')}/`;
const INDEX = 'index.json';
/** Increase this when the structure of thread lists changes: older ones are then ignored. */
const SIDEBAR_CONTEXT_VERSION = 1;
const SIDEBAR_KINDS: readonly unknown[] = ['threads', 'conversations'];

type Queries = PersistedClient['clientState']['queries'];
type StoredQuery = Queries[number];

/**
 * The snapshot is a folder with an index and one file per answer, so that only changed answers are written.
 * This map contains the data object from which each file was written.
 */
let writtenData = new Map<string, unknown>();
const runInTurn = createQueue();

const fileName = (query: { queryHash: string }) => `${stableFileName(query.queryHash)}.json`;

function storedData([kind]: QueryKey, data: unknown): unknown {
  if (kind === 'messages') return sanitizePersistedMessageHistory(data);
  if (kind === 'threads' && isRecord(data) && Array.isArray(data.threads)) {
    return { ...data, threads: data.threads.slice(0, THREADS_PAGE) };
  }
  return data;
}

/** Leaves out the messages of chats that were visited longer ago. */
function selectQueries(queries: Queries): Queries {
  const chatOf = ({ queryKey: [kind, id] }: StoredQuery) => (kind === 'messages' ? String(id ?? '') : null);
  const storedChatIds = persistedConversationIds(
    queries.flatMap((query) => {
      const id = chatOf(query);
      return id === null ? [] : [{ id, updatedAt: query.state.dataUpdatedAt }];
    }),
  );
  return queries.filter((query) => {
    const id = chatOf(query);
    return id === null || storedChatIds.has(id);
  });
}

async function remove(folder: string): Promise<void> {
  writtenData = new Map();
  await removeFile(folder);
}

async function write(folder: string, { clientState, ...client }: PersistedClient): Promise<void> {
  const queries = selectQueries(clientState.queries);
  if (!queries.length) return remove(folder);
  for (const { queryKey, queryHash, state } of queries) {
    const file = folder + fileName({ queryHash });
    if (writtenData.has(file) && writtenData.get(file) === state.data) continue;
    await writeSafely(file, storedJson({ queryHash, data: storedData(queryKey, state.data) }));
    writtenData.set(file, state.data);
  }

  const index = queries.map(({ state, ...query }) => ({
    ...query,
    state: { ...normalizePersistedQueryState(state), data: undefined },
  }));
  await writeSafely(
    folder + INDEX,
    storedJson({ ...client, sidebarContextVersion: SIDEBAR_CONTEXT_VERSION, queries: index }),
  );

  const current = new Set(queries.map((query) => folder + fileName(query)));
  for (const file of [...writtenData.keys()].filter((known) => !current.has(known))) {
    writtenData.delete(file);
    await removeFile(file);
  }
}

const isStoredQuery = (value: unknown): value is StoredQuery =>
  isRecord(value) &&
  Array.isArray(value.queryKey) &&
  typeof value.queryHash === 'string' &&
  isRecord(value.state) &&
  typeof value.state.dataUpdatedAt === 'number';

async function withData(folder: string, query: StoredQuery): Promise<StoredQuery | null> {
  const file = await readJson(folder + fileName(query));
  if (!isRecord(file) || file.queryHash !== query.queryHash || !('data' in file)) return null;
  // If the clock was set back, this answer would count as fresh until the old time is reached again.
  const dataUpdatedAt = query.state.dataUpdatedAt > Date.now() ? 0 : query.state.dataUpdatedAt;
  return { ...query, state: { ...query.state, data: file.data, dataUpdatedAt } };
}

async function read(folder: string): Promise<PersistedClient | undefined> {
  const index = await readJson(folder + INDEX);
  if (!isRecord(index) || !Array.isArray(index.queries)) return undefined;
  const { timestamp, buster, sidebarContextVersion } = index;
  if (typeof timestamp !== 'number' || typeof buster !== 'string') return undefined;

  const listed = index.queries
    .filter(isStoredQuery)
    .filter(
      ({ queryKey: [kind] }) =>
        sidebarContextVersion === SIDEBAR_CONTEXT_VERSION || !SIDEBAR_KINDS.includes(kind),
    );
  const restored = await Promise.all(listed.map((query) => withData(folder, query)));
  const queries = restored.filter((query) => query !== null);

  writtenData = new Map(queries.map((query) => [folder + fileName(query), query.state.data]));
  await removeStrayFiles(folder);
  return { timestamp, buster, clientState: { queries, mutations: [] } };
}

/** Deletes files that aren't in the index, left when the app ended between the two writes. */
async function removeStrayFiles(folder: string): Promise<void> {
  const names = await listFolder(folder).catch(() => []);
  const strays = names.filter((name) => name !== INDEX && !writtenData.has(folder + name));
  await Promise.allSettled(strays.map((name) => removeFile(folder + name)));
}

export const persister: Persister = {
  persistClient(client) {
    const folder = accountFolder();
    return runInTurn(() => write(folder, client));
  },
  restoreClient: () => runInTurn(() => read(accountFolder())),
  removeClient: () => runInTurn(() => remove(FOLDER)),
};
