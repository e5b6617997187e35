import type { ThreadItem, ThreadsPage } from '@/api/records/threads';

export const roomThread = (page: ThreadsPage | undefined, id: string): ThreadItem | undefined =>
  page?.threads.find((thread) => thread.kind === 'room' && String(thread.id) === id);
