import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ComputerEntry, FolderPage } from '@/api/endpoints/devices/computers';
import type { FolderPlace } from './folderNavigation';

function nextOffset({ offset, entries, total }: FolderPage): number | undefined {
  const next = (offset ?? 0) + (entries?.length ?? 0);
  return entries?.length && next < (total ?? 0) ? next : undefined;
}

/** The assistant writes files at any time, so each opening reads the folder again. */
export const folderQuery = (ownerId: string, { path, sort }: Pick<FolderPlace, 'path' | 'sort'>) =>
  infiniteQueryOptions({
    queryKey: ['computer-folder', ownerId, path, sort],
    queryFn: ({ pageParam, signal }) => api.getComputerFolder(path, sort, pageParam, signal),
    initialPageParam: 0,
    getNextPageParam: nextOffset,
    retry: false,
    staleTime: 0,
  });

export const searchQuery = (ownerId: string, text: string) =>
  queryOptions({
    queryKey: ['computer-search', ownerId, text],
    queryFn: ({ signal }) => api.searchComputerFiles(text, signal),
    retry: false,
    staleTime: 0,
    enabled: text !== '',
  });

/** Removes duplicates: files written between two requests move others from one page to the next. */
export const entriesOf = (pages: readonly FolderPage[]): ComputerEntry[] => [
  ...new Map(pages.flatMap(({ entries }) => entries ?? []).map((entry) => [entry.path, entry])).values(),
];
