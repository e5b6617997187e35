/*
 * Gathers the rows, loading state and failures for one query and tab. Each list is loaded, turned
 * into candidates, ranked by the folded words and joined into rows; chats skip the ranking. The
 * candidates are memoized apart from the ranking, so typing another letter ranks again without
 * rebuilding them. The same queries also feed `sources`, from which the failures and `retry` are
 * derived.
 */
import { queryOptions, type UseQueryResult, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import { CONVERSATION_TITLE_EVENT } from '@/conversations/threads/conversationTitles';
import { myAppsQuery } from '@/files/myApps';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { foldText } from '@/lib/foldText';
import { hasLoadFailed } from '@/lib/queryStatus';
import { friendsQuery } from '@/people/friendQueries';
import { routinesQuery } from '@/routines/routineQueries';
import { connectorListQuery, skillListQuery, skillSearchQuery } from '@/skills/skillQueries';
import { workspaceFilesQuery } from '@/work/library/libraryFiles';
import { allProjectsQuery } from '@/work/library/projectQueries';
import { chatHitGroups } from './chatHitGroups';
import {
  connectorCandidates,
  fileCandidates,
  friendCandidates,
  projectCandidates,
  rankCustomizeHits,
  rankFriends,
  rankTexts,
  routineCandidates,
  skillCandidates,
} from './ranking';
import { type Category, type FailedList, resultRows, type SearchTab, shownFailures } from './resultList';

/** The server's skill search needs at least two letters. */
const MIN_SKILL_QUERY_LENGTH = 2;

/** A long pasted text would make the URL too long. */
const MAX_QUERY_LENGTH = 200;

/**
 * An empty list of `never` fits the element type of each list below.
 */
const NOTHING: readonly never[] = [];

/**
 * `useTitleUpdates` finds these entries by the first part of the key, so the two have to change
 * together.
 */
const chatSearchQuery = (ownerId: string, query: string) =>
  queryOptions({
    queryKey: ['search-chats', ownerId, query] as const,
    queryFn: () => api.searchConversations(query),
    // Never cached, because people search for what they have just written.
    staleTime: 0,
  });

/** Chats may be renamed while their old title is on screen. */
function useTitleUpdates() {
  const client = useQueryClient();
  // What `subscribe` returns is passed on to React as the cleanup of the effect.
  useEffect(
    () =>
      CONVERSATION_TITLE_EVENT.subscribe(({ conversationId: id, title }) => {
        // A room can have the same id as a chat, so the id alone would retitle the wrong hit.
        const retitled = (hit: Conversation) =>
          hit.id === id && hit.kind !== 'room' ? { ...hit, title } : hit;
        // The partial key reaches the hits of every query and owner in the cache. An entry without
        // data yet yields undefined, which leaves it as it is.
        client.setQueriesData<readonly Conversation[]>({ queryKey: ['search-chats'] }, (hits) =>
          hits?.map(retitled),
        );
      }),
    [client],
  );
}

type Source = FailedList & {
  query: Pick<UseQueryResult, 'data' | 'isError' | 'isPaused' | 'isPending' | 'isLoading' | 'refetch'>;
};

/**
 * A list that still has data from an earlier load doesn't count as failed when its refetch fails,
 * since it can still be searched.
 */
const hasFailed = ({ query }: Source) => query.data === undefined && hasLoadFailed(query);

/**
 * The server searches chats; everything else is ranked on the device, from lists that other screens load,
 * too. A new kind of result needs a list here, its candidates in `ranking.ts` and its page in `openHit.ts`.
 */
export function useSearchSources(ownerId: string, query: string, tab: SearchTab) {
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  useTitleUpdates();
  // Spread after a query's own options, so that this `enabled` wins. The tab with all results
  // needs every list, another tab only its own, and an empty query none.
  const enabledFor = (category: Category) => ({
    enabled: query !== '' && (tab === 'all' || tab === category),
  });

  // Only the two searches on the server get the shortened text; the ranking on the device uses the
  // whole query.
  const shortQuery = cutText(query, MAX_QUERY_LENGTH);
  const chats = useQuery({ ...chatSearchQuery(ownerId, shortQuery), ...enabledFor('chats') });
  const projects = useQuery({ ...allProjectsQuery, ...enabledFor('projects') });
  const files = useQuery({ ...workspaceFilesQuery, ...enabledFor('files') });
  const apps = useQuery({ ...myAppsQuery, ...enabledFor('files') });
  const skills = useQuery({ ...skillListQuery(ownerId), ...enabledFor('customize') });
  const connectors = useQuery({ ...connectorListQuery(ownerId), ...enabledFor('customize') });
  const friends = useQuery({ ...friendsQuery(ownerId), ...enabledFor('friends') });
  const routines = useQuery({ ...routinesQuery(language), ...enabledFor('routines') });
  // Combines both conditions by hand, because spreading `enabledFor` would leave out the minimum
  // length: "a" asks for no skills here, "ab" does.
  const foundSkills = useQuery({
    ...skillSearchQuery(ownerId, shortQuery),
    enabled: enabledFor('customize').enabled && query.length >= MIN_SKILL_QUERY_LENGTH,
  });

  // The memos stand in an object literal but still run in the same order at each render, as hooks
  // must. The object itself is new each time, so later memos depend on its single lists.
  const lists = {
    chats: useMemo(() => chatHitGroups(chats.data ?? NOTHING, t, language), [chats.data, t, language]),
    projects: useMemo(() => projectCandidates(projects.data?.projects ?? NOTHING), [projects.data]),
    files: useMemo(
      () => fileCandidates(apps.data ?? NOTHING, files.data?.files ?? NOTHING),
      [apps.data, files.data],
    ),
    connectors: useMemo(
      () => connectorCandidates(connectors.data?.platforms ?? NOTHING, language),
      [connectors.data, language],
    ),
    skills: useMemo(
      () => skillCandidates(skills.data?.skills ?? NOTHING, t, language),
      [skills.data, t, language],
    ),
    foundSkills: useMemo(
      () => skillCandidates(foundSkills.data?.skills ?? NOTHING, t, language),
      [foundSkills.data, t, language],
    ),
    friends: useMemo(() => friendCandidates(friends.data?.friends ?? NOTHING), [friends.data]),
    routines: useMemo(
      () => routineCandidates(routines.data ?? NOTHING, t, language),
      [routines.data, t, language],
    ),
  };

  // Runs of white space become one space, so "my   boat" still finds "My boat".
  const words = foldText(query.replace(/\s+/g, ' '));
  const ranked = {
    projects: useMemo(() => rankTexts(lists.projects, words), [lists.projects, words]),
    files: useMemo(() => rankTexts(lists.files, words), [lists.files, words]),
    customize: useMemo(
      () =>
        rankCustomizeHits(
          { connectors: lists.connectors, skills: lists.skills, foundSkills: lists.foundSkills },
          words,
        ),
      [lists.connectors, lists.skills, lists.foundSkills, words],
    ),
    friends: useMemo(() => rankFriends(lists.friends, words), [lists.friends, words]),
    routines: useMemo(() => rankTexts(lists.routines, words), [lists.routines, words]),
  };
  // A disabled query can still hand out cached data, so an empty query is answered here with no
  // rows.
  const rows = query ? resultRows(tab, { chats: lists.chats, ...ranked }) : [];

  // Without `foundSkills`: if only that search fails, the user's own skills are still found, and no error is shown.
  const sources: readonly Source[] = [
    { category: 'chats', query: chats, isPrimary: true },
    { category: 'projects', query: projects },
    { category: 'files', query: files, isPrimary: true },
    { category: 'files', query: apps },
    { category: 'customize', query: skills },
    { category: 'customize', query: connectors },
    { category: 'friends', query: friends },
    { category: 'routines', query: routines },
  ];
  const used = query ? sources.filter(({ category }) => tab === 'all' || tab === category) : [];
  // `foundSkills` isn't among the sources, so its loading is added separately. A disabled query
  // isn't loading and doesn't hold this up.
  const loading = used.some((one) => one.query.isLoading) || foundSkills.isLoading;
  const failed = used.filter(hasFailed);
  // While anything loads, the result doesn't count as empty. In the tab with all results, a failed
  // friends list thus stays unmentioned until the other searches have finished without a hit.
  return {
    rows,
    loading,
    failures: shownFailures(failed, tab, !rows.length && !loading),
    // Loads only the failed lists of the category again: if the files arrived but the apps didn't,
    // just the apps. The outcome shows up through the queries, so the promise is dropped.
    retry(category: Category) {
      for (const one of failed) if (one.category === category) void one.query.refetch();
    },
  };
}
