import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { isNotFound } from '@/api/request/apiError';
import { useNextPage } from '@/cache/useNextPage';
import { storageSize } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { useDebounced } from '@/lib/useDebounced';
import type { FolderPlace } from './folderNavigation';
import { entriesOf, folderQuery, searchQuery } from './folderPages';

const DEBOUNCE_MS = 250;

type FolderListOptions = {
  ownerId: string;
  place: FolderPlace;
  /** Shows recently changed files of all folders, if there are any, instead of the folder's content. */
  prefersRecent: boolean;
  /** If not empty, all folders are searched by name. */
  searchText: string;
};

export function useFolderList({ ownerId, place, prefersRecent, searchText }: FolderListOptions) {
  const { t } = useTranslation();
  const folder = useInfiniteQuery(folderQuery(ownerId, place));
  const query = searchText.trim();
  const debouncedQuery = useDebounced(query, DEBOUNCE_MS);
  const search = useQuery(searchQuery(ownerId, debouncedQuery));
  const isSearching = query !== '';
  const matches = search.data?.query === debouncedQuery ? search.data : undefined;

  const pages = folder.data?.pages ?? [];
  const [firstPage] = pages;
  const recent = firstPage?.recent ?? [];
  const isRecentList = prefersRecent && recent.length > 0;
  const list = isSearching ? (matches?.entries ?? []) : isRecentList ? recent : entriesOf(pages);

  const hasFailed = isSearching ? hasLoadFailed(search) : hasLoadFailed(folder) && !firstPage;
  const isGone = !isSearching && isNotFound(folder.error);
  const isWaiting = isSearching
    ? !hasFailed && (debouncedQuery !== query || !matches)
    : folder.isPending && !hasFailed;
  const emptyText = isSearching
    ? t('computer.noMatches', { text: debouncedQuery })
    : t(place.path ? 'computer.emptyFolder' : 'computer.noFilesYet');

  function footnote(): string {
    if (isSearching) return matches?.more ? t('computer.moreMatches') : '';
    const { count, size } = firstPage?.hidden ?? {};
    if (place.path) return count ? t('computer.hiddenItems', { count, size: storageSize(size ?? 0) }) : '';
    return size && !isRecentList ? t('computer.systemFiles', { size: storageSize(size) }) : '';
  }

  const loadMore = useNextPage({
    count: pages.length,
    mayRead:
      !isSearching &&
      !isRecentList &&
      folder.hasNextPage &&
      !folder.isFetching &&
      !folder.isFetchNextPageError,
    read: folder.fetchNextPage,
  });
  const refetch = () => (isSearching ? search.refetch() : folder.refetch());
  return {
    list,
    firstPage,
    hasRecent: recent.length > 0,
    isRecentList,
    isSearching,
    isWaiting,
    isGone,
    hasFailed,
    emptyText: list.length || isWaiting || hasFailed ? '' : emptyText,
    footnote: footnote(),
    refetch,
    isLoadingMore: folder.isFetchingNextPage,
    loadMore,
  };
}
