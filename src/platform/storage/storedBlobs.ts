import { answerOf } from './browserDatabase';
import { inTime } from './readInTime';

async function tryBlob(): Promise<boolean> {
  const name = `duriv-${Math.random()}`;
  const opening = indexedDB.open(name);
  opening.onupgradeneeded = () => opening.result.createObjectStore('blobs');
  const database = await answerOf(opening);
  try {
    await answerOf(
      database
        .transaction('blobs', 'readwrite')
        .objectStore('blobs')
        .put(new Blob(['a']), 0),
    );
    return true;
  } finally {
    database.close();
    indexedDB.deleteDatabase(name);
  }
}

let answer: Promise<boolean> | null = null;

/**
 * Private windows of Safari refuse Blobs, and some of the transactions that had one never end: the tables that are
 * needed would be locked. So it is tried once, in a database of its own.
 */
export function storesBlobs(): Promise<boolean> {
  answer ??= inTime(tryBlob()).catch(() => false);
  return answer;
}
