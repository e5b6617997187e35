const TABLES = ['texts', 'files'] as const;

export const answerOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

let opened: Promise<IDBDatabase> | null = null;

const forget = () => {
  opened = null;
};

async function openDatabase(): Promise<IDBDatabase> {
  const opening = indexedDB.open('duriv', 1);
  opening.onupgradeneeded = () => {
    for (const table of TABLES) opening.result.createObjectStore(table);
  };
  const database = await answerOf(opening);
  database.onclose = forget;
  return database;
}

/** One transaction: either all changes are stored or none. */
export async function inDatabase<T>(
  table: (typeof TABLES)[number],
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => Promise<T>,
): Promise<T> {
  opened ??= openDatabase();
  opened.catch(forget);
  const transaction = (await opened).transaction(table, mode);
  const finished = new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The browser stored nothing'));
  });
  const working = work(transaction.objectStore(table)).catch((error: unknown) => {
    // After a failed request, the transaction is already aborted.
    if (!transaction.error) transaction.abort();
    throw error;
  });
  const [result] = await Promise.all([working, finished]);
  return result;
}
