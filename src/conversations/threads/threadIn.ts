import type { ThreadItem, ThreadsPage } from './threadRecords';

/** Leaves out rooms, which may have the same ids as conversations. */
export const threadIn = (page: ThreadsPage | undefined, id: string): ThreadItem | undefined =>
  page?.threads.find((thread) => thread.kind !== 'room' && String(thread.id) === id);
