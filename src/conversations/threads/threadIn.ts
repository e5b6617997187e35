import type { ThreadItem, ThreadsPage } from './threadRecords';

/** A conversation in the thread list. Rooms are left out, because they may have the same ids. */
export const threadIn = (page: ThreadsPage | undefined, id: string): ThreadItem | undefined =>
  page?.threads.find((thread) => thread.kind !== 'room' && String(thread.id) === id);
