import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import type { ThreadItem, ThreadsPage } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';

export const threadIn = (page: ThreadsPage | undefined, id: string): ThreadItem | undefined =>
  page?.threads.find((thread) => thread.kind !== 'room' && String(thread.id) === id);

/** What the thread list says of a chat. It reads nothing by itself. */
export function useThread(id: string): ThreadItem | undefined {
  const select = useCallback((page: ThreadsPage) => threadIn(page, id), [id]);
  return useQuery({ ...threadsQuery, enabled: false, select }).data;
}
