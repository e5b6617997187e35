import type { ThreadItem, ThreadsPage } from '@/api/records/threads';

/** The room's entry in the list of chats. */
export const roomThread = (page: ThreadsPage | undefined, id: string): ThreadItem | undefined =>
  page?.threads.find((thread) => thread.kind === 'room' && String(thread.id) === id);
