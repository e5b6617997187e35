import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { isNotFound } from '@/api/request/apiError';
import { useNextPage } from '@/cache/useNextPage';
import { storageSize } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { useDebounced } from '@/lib/useDebounced';
import { entriesOf, folderQuery, searchQuery } from './folderPages';
import type { FolderPlace } from './folderSteps';

const TYPING_MS = 250;

type Shown = {
  ownerId: string;
  place: FolderPlace;
  recentOnly: boolean;
  /** If not empty, all folders are searched by name. */
  typed: string;
};

export function useFolderList({ ownerId, place, recentOnly, typed }: Shown) {
  const { t } = useTranslation();
  const folder = useInfiniteQuery(folderQuery(ownerId, place));
  const wanted = typed.trim();
  const settled = useDebounced(wanted, TYPING_MS);
  const search = useQuery(searchQuery(ownerId, settled));
  const isSearching = wanted !== '';
  const found = search.data?.query === settled ? search.data : undefined;

  const pages = folder.data?.pages ?? [];
  const [first] = pages;
  const recent = first?.recent ?? [];
  const showsRecent = recentOnly && recent.length > 0;
  const list = isSearching ? (found?.entries ?? []) : showsRecent ? recent : entriesOf(pages);

  const hasFailed = isSearching ? hasLoadFailed(search) : hasLoadFailed(folder) && !first;
  const isGone = !isSearching && isNotFound(folder.error);
  const isWaiting = isSearching
    ? !hasFailed && (settled !== wanted || !found)
    : folder.isPending && !hasFailed;
  const emptyText = isSearching
    ? t('computer.noMatches', { text: settled })
    : t(place.path ? 'computer.emptyFolder' : 'computer.noFilesYet');

  const { count = 0, size = 0 } = first?.hidden ?? {};
  const hiddenNote = place.path
    ? count && t('computer.hiddenItems', { count, size: storageSize(size) })
    : !showsRecent && size && t('computer.systemFiles', { size: storageSize(size) });
  const note = isSearching ? found?.more && t('computer.moreMatches') : hiddenNote;

  const readMore = useNextPage({
    count: pages.length,
    mayRead:
      !isSearching &&
      !showsRecent &&
      folder.hasNextPage &&
      !folder.isFetching &&
      !folder.isFetchNextPageError,
    read: folder.fetchNextPage,
  });
  const readAgain = () => (isSearching ? search.refetch() : folder.refetch());
  return {
    list,
    first,
    hasRecent: recent.length > 0,
    showsRecent,
    isSearching,
    isWaiting,
    isGone,
    hasFailed,
    emptyText: list.length || isWaiting || hasFailed ? '' : emptyText,
    note: note || '',
    readAgain,
    isReadingMore: folder.isFetchingNextPage,
    readMore,
  };
}
