import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { keyboard } from '@/platform/screen/keyboard';
import type { WorkToShare } from '@/sharing/ShareWorkSheet';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { useMultiSelect } from '@/ui/selection/useMultiSelect';
import type { WorkFilter } from '@/work/works-list/workCategories';
import type { WorkCategory, WorkTarget } from '@/work/works-list/workRecords';

type SourceChat = { readonly id: string; readonly title: string };

type Filters = {
  readonly category: WorkCategory;
  readonly sharedOnly: boolean;
  readonly sourceChat: SourceChat | null;
};

const NO_FILTERS: Filters = { category: 'all', sharedOnly: false, sourceChat: null };

/** What is open over the list. */
type FilesSheet =
  | { readonly type: 'item'; readonly target: WorkTarget; readonly anchor: MenuAnchor | null }
  | { readonly type: 'sortAndFilter'; readonly anchor: MenuAnchor | null }
  | { readonly type: 'sharing'; readonly work: WorkToShare }
  | { readonly type: 'sources' }
  | { readonly type: 'deletion'; readonly target: WorkTarget | 'selection' };

/**
 * Other screens open this tab with a search text `q`, or with a `source`: the id of a chat whose files are listed.
 * A new `sourceNonce` applies the filter again, even for the same chat.
 */
type FilesParams = { q?: string; source?: string; sourceTitle?: string; sourceNonce?: string };

/** What the user has chosen in the files tab: filters, search text, selection and the open sheet. */
export function useFilesTab() {
  const router = useRouter();
  const client = useQueryClient();
  const { q, source, sourceTitle, sourceNonce } = useLocalSearchParams<FilesParams>();
  const [filters, setFilters] = useState(NO_FILTERS);
  const [searchText, setSearchText] = useState('');
  const [sheet, setSheet] = useState<FilesSheet | null>(null);
  const { selecting, picked, start: startSelecting, toggle, exit: exitSel } = useMultiSelect();

  useEffect(() => {
    if (typeof q === 'string') setSearchText(q);
  }, [q]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new `sourceNonce` applies the filter again
  useEffect(() => {
    if (!source) return setFilters((now) => ({ ...now, sourceChat: null }));
    setFilters({ ...NO_FILTERS, sourceChat: { id: source, title: sourceTitle ?? '' } });
    setSearchText('');
    exitSel();
  }, [source, sourceTitle, sourceNonce, exitSel]);

  useFocusEffect(
    useCallback(
      () => () => {
        exitSel();
        setSheet(null);
      },
      [exitSel],
    ),
  );

  const { category, sharedOnly, sourceChat } = filters;
  // Apps and things shared by others don't come from the user's chats.
  const effectiveSource = sharedOnly || category === 'apps' ? null : sourceChat;
  const filter = useMemo(
    (): WorkFilter => ({ category, sharedOnly, sourceId: effectiveSource?.id ?? null }),
    [category, sharedOnly, effectiveSource],
  );

  const changeFilters = (next: Partial<Filters>) => {
    exitSel();
    setFilters((now) => ({ ...now, ...next }));
  };
  const dropSource = () => {
    changeFilters({ sourceChat: null });
    if (source) router.setParams({ source: undefined, sourceTitle: undefined, sourceNonce: undefined });
  };

  return {
    category,
    sharedOnly,
    sourceChat,
    effectiveSource,
    filter,
    searchText,
    sheet,
    selMode: selecting,
    selectedKeys: picked,
    startSelecting,
    toggle,
    exitSel,
    setSearchText,
    setSheet,
    closeSheet: () => setSheet(null),
    chooseCategory(next: WorkCategory) {
      if (next === 'apps' && sourceChat) dropSource();
      changeFilters({ category: next });
    },
    openSourcePicker() {
      keyboard.dismiss();
      setSheet({ type: 'sources' });
    },
    chooseSource(chat: SourceChat | null) {
      keyboard.dismiss();
      setSheet(null);
      if (!chat) dropSource();
      changeFilters({
        sourceChat: chat,
        sharedOnly: false,
        category: category === 'apps' ? 'all' : category,
      });
    },
    dropSource,
    clearFilter() {
      if (sharedOnly) changeFilters({ sharedOnly: false });
      else dropSource();
    },
    toggleShared() {
      if (sourceChat) dropSource();
      changeFilters({ sharedOnly: !sharedOnly });
      if (sharedOnly) return;
      for (const kind of ['app-saves', 'shared-with-me'] as const)
        void client.refetchQueries({ queryKey: [kind] });
    },
    /** After the user has added an app by its link: opens the list that contains it. */
    showAdded(isOwnApp: boolean) {
      setSearchText('');
      dropSource();
      changeFilters(
        isOwnApp ? { sharedOnly: false, category: 'apps' } : { sharedOnly: true, category: 'all' },
      );
    },
  };
}

export type FilesTab = ReturnType<typeof useFilesTab>;
