const TABLES = ['texts', 'files'] as const;

export const resultOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

let openedDatabase: Promise<IDBDatabase> | null = null;

const forgetDatabase = () => {
  openedDatabase = null;
};

async function openDatabase(): Promise<IDBDatabase> {
  const opening = indexedDB.open('duriv', 1);
  opening.onupgradeneeded = () => {
    for (const table of TABLES) opening.result.createObjectStore(table);
  };
  const database = await resultOf(opening);
  database.onclose = forgetDatabase;
  return database;
}

/** One transaction: either all changes are stored or none. */
export async function inDatabase<T>(
  table: (typeof TABLES)[number],
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => Promise<T>,
): Promise<T> {
  openedDatabase ??= openDatabase();
  openedDatabase.catch(forgetDatabase);
  const transaction = (await openedDatabase).transaction(table, mode);
  const finished = new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The browser stored nothing'));
  });
  const resultPromise = work(transaction.objectStore(table)).catch((error: unknown) => {
    // After a failed request, the transaction is already aborted.
    if (!transaction.error) transaction.abort();
    throw error;
  });
  const [result] = await Promise.all([resultPromise, finished]);
  return result;
}
