/*
 * Combines the skill list, the connector list and the lists from useSkillLists into one array of
 * cells, with flags for loading, failure and retry. The data and the user's choices pass through
 * catalogueSections and then catalogueCells, both memoized, so they are arranged again only when
 * an input changes. The scope decides whether the two main lists count towards the loading and
 * failure flags. Separately, a focus effect reloads lists that are old or expected to have
 * changed.
 */
import { type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useMemo, useRef } from 'react';
import { useUiLanguage } from '@/i18n/translation';
import { hasLoadFailed, isStillLoading } from '@/lib/queryStatus';
import { isMySkill, type Skill } from '@/skills/records/skill';
import { connectorListQuery, skillListQuery } from '@/skills/skillQueries';
import { useSkillLists } from '@/skills/useSkillLists';
import { catalogueCells, catalogueSections } from './catalogueSections';
import type { useCatalogueView } from './useCatalogueView';

const MAX_AGE_MS = 60_000;

/**
 * These constants keep one reference while data is missing. A new [] on each render would
 * rearrange the memoized sections every time.
 */
const NO_SKILLS: readonly Skill[] = [];
const EMPTY: readonly never[] = [];

/** Loads the lists and arranges them as the user has chosen. */
export function useCatalogueData(ownerId: string, view: ReturnType<typeof useCatalogueView>) {
  const language = useUiLanguage();
  const { scope, category, group, query, text } = view;
  const skillList = useQuery(skillListQuery(ownerId));
  const connectorList = useQuery(connectorListQuery(ownerId));
  const refetchSkillsOnReturn = useRefetchOldLists(ownerId);

  const skills = skillList.data?.skills ?? NO_SKILLS;
  const counts = skillList.data?.categories ?? EMPTY;
  const connectors = connectorList.data?.platforms ?? EMPTY;
  const isSkills = scope === 'skills';
  // The category counts only in the skills scope. For 'all', and for a category left over in
  // another scope, '' is passed.
  const lists = useSkillLists({
    enabled: isSkills || scope === 'all',
    ownerId,
    category: isSkills && category !== 'all' ? category : '',
    search: text,
  });
  const { answers } = lists;
  // `isSuccess` is part of the key because the first snapshot may be taken while the list is still
  // empty. When the data arrives the key changes, and the snapshot is taken again from the loaded
  // skills.
  const listKey = [scope, category, query, skillList.isSuccess].join(' ');
  const notAdded = useNotAddedSkills(skills, listKey);

  const sections = useMemo(
    () =>
      catalogueSections(
        { skills, counts, connectors, notAdded, answers },
        { scope, category, group, query, language },
      ),
    [skills, counts, connectors, notAdded, answers, scope, category, group, query, language],
  );
  const cells = useMemo(() => catalogueCells(sections), [sections]);

  const showsSkills = scope !== 'connectors';
  const showsConnectors = scope !== 'skills';
  const skillListFailed = showsSkills && hasLoadFailed(skillList);
  const skillsFailed = skillListFailed || lists.failed;
  return {
    cells,
    counts,
    connectors,
    refetchSkillsOnReturn,
    hasMore: lists.hasMore && !lists.failed,
    loadingMore: lists.loadingMore,
    loadMore: lists.loadMore,
    pending:
      (showsSkills && isStillLoading(skillList)) ||
      (showsConnectors && isStillLoading(connectorList)) ||
      lists.loading ||
      lists.searching,
    connectorsFailed: showsConnectors && hasLoadFailed(connectorList),
    skillsFailed,
    retrying:
      skillList.isFetching ||
      connectorList.isFetching ||
      lists.searching ||
      lists.loading ||
      lists.loadingMore,
    // Reloads only what has failed, so a list that loaded well isn't requested again.
    retry() {
      if (skillListFailed) void skillList.refetch();
      if (lists.failed) lists.retry();
      if (showsConnectors && connectorList.isError) void connectorList.refetch();
    },
  };
}

/**
 * Returns the skills that the user hadn't added when the list was opened, so that a skill keeps its place when
 * it is added. `listKey` differs for each category, search and so on.
 */
function useNotAddedSkills(skills: readonly Skill[], listKey: string): ReadonlySet<string> {
  const snapshot = useRef<{ listKey: string; ids: ReadonlySet<string> } | null>(null);
  // Compared during render, not in an effect, so the ids already belong to the current key when
  // the sections are built.
  if (snapshot.current?.listKey !== listKey) {
    const ids = new Set(skills.filter((skill) => !isMySkill(skill)).map(({ id }) => id));
    snapshot.current = { listKey, ids };
  }
  return snapshot.current.ids;
}

/**
 * Reloads outdated lists when the page returns to the front. Call the returned function before opening a page
 * where skills may change.
 */
function useRefetchOldLists(ownerId: string): () => void {
  const client = useQueryClient();
  const expectsChange = useRef(false);
  useFocusEffect(
    useCallback(() => {
      const refetchIfOld = (queryKey: QueryKey, mayHaveChanged: boolean) => {
        const state = client.getQueryState(queryKey);
        // Data that is 59 seconds old stays unless a change is expected; at 61 seconds it is
        // reloaded. A list without any query state counts as old.
        const isOld = !state || state.dataUpdatedAt < Date.now() - MAX_AGE_MS;
        if (state?.fetchStatus === 'fetching' || !(isOld || mayHaveChanged)) return;
        client.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false }).catch(() => {});
      };
      refetchIfOld(skillListQuery(ownerId).queryKey, expectsChange.current);
      refetchIfOld(connectorListQuery(ownerId).queryKey, false);
      // Cleared after one return, so that the next one goes by age alone.
      expectsChange.current = false;
    }, [client, ownerId]),
  );
  return () => {
    expectsChange.current = true;
  };
}
