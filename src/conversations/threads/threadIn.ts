import type { ThreadItem, ThreadsPage } from './threadRecords';

/** What the list of chats holds of one. Rooms are counted apart. */
export const threadIn = (page: ThreadsPage | undefined, id: string): ThreadItem | undefined =>
  page?.threads.find((thread) => thread.kind !== 'room' && String(thread.id) === id);
