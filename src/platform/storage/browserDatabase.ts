import { inTime } from './readInTime';

const TABLES = ['texts', 'files'] as const;

export const answerOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

function openDatabase(): Promise<IDBDatabase> {
  const opening = indexedDB.open('duriv', 1);
  opening.onupgradeneeded = () => {
    for (const table of TABLES) opening.result.createObjectStore(table);
  };
  return answerOf(opening);
}

let opened: Promise<IDBDatabase> | null = null;

const forget = () => {
  opened = null;
};

function database(): Promise<IDBDatabase> {
  if (opened) return opened;
  const opening = openDatabase().then(
    (connection) => {
      // Browsers may end it at any time.
      connection.onclose = forget;
      // Whoever asked before may have been told that there is none.
      opened = Promise.resolve(connection);
      return connection;
    },
    (error: unknown) => {
      forget();
      throw error;
    },
  );
  // Some browsers never answer. The start reads one thing after another: only the first one waits.
  opened = inTime(opening);
  return opened;
}

const running = new Set<IDBTransaction>();
let isLeft = false;

/**
 * Safari keeps a page that was left for the way back, and lets it hold on to the database: the next pages would wait
 * for ever.
 */
function letGo() {
  if (!isLeft) return;
  for (const transaction of running) {
    try {
      transaction.abort();
    } catch {
      // It is being stored already.
    }
  }
  running.clear();
}

addEventListener('pagehide', ({ persisted }) => {
  isLeft = persisted;
  letGo();
});
// This comes last, after what the app writes when it goes out of sight.
addEventListener('visibilitychange', letGo);
// Its locks are gone, too. Other browsers keep no page that has one, and load it anew.
addEventListener('pageshow', ({ persisted }) => {
  if (persisted) location.reload();
});

/** Runs reads and writes that hold together: all of them are stored, or none. */
export async function inDatabase<T>(
  table: (typeof TABLES)[number],
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => Promise<T>,
): Promise<T> {
  const transaction = (await database()).transaction(table, mode);
  running.add(transaction);
  const finished = new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The browser stored nothing'));
  }).finally(() => running.delete(transaction));
  const working = work(transaction.objectStore(table)).then(
    (result) => {
      // Nobody will be there to end it.
      if (isLeft && running.delete(transaction)) transaction.commit();
      return result;
    },
    (error: unknown) => {
      // A refused request has ended the transaction by itself, and so has a page that was left.
      if (!transaction.error && running.has(transaction)) transaction.abort();
      throw error;
    },
  );
  const [result] = await Promise.all([working, finished]);
  return result;
}
