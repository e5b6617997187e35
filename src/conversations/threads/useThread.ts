/*
 * Picks one chat from the cached list. The disabled query doesn't fetch by itself, so the result
 * is undefined until something else has loaded the list.
 */
import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import { threadIn } from './threadIn';
import type { ThreadItem, ThreadsPage } from './threadRecords';
import { threadsQuery } from './threadsQuery';

export function useThread(id: string): ThreadItem | undefined {
  const select = useCallback((page: ThreadsPage) => threadIn(page, id), [id]);
  return useQuery({ ...threadsQuery, enabled: false, select }).data;
}
