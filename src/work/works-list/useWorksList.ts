import { useMemo } from 'react';
import type { UiLanguage } from '@/i18n/languages';
import { useToday } from '@/i18n/translation';
import { useContentWidth } from '@/ui/layout/contentColumn';
import { useInitialLoading } from '@/ui/layout/useInitialLoading';
import type { WorksData } from './useWorksData';
import { listedKinds, type WorkFilter, worksFilter } from './workCategories';
import type { AppGenJob, WorkRow, WorkSort } from './workRecords';
import { joinWorks } from './workRows';
import { sortRows, workCells, workGrid, workSections } from './workSections';

type WorksListOptions = {
  readonly filter: WorkFilter;
  readonly searchText: string;
  readonly sortBy: WorkSort;
  readonly view: 'list' | 'grid';
  readonly language: UiLanguage;
  readonly selectedKeys: ReadonlySet<string>;
};

const NO_JOBS: readonly AppGenJob[] = [];
const KINDS = ['app', 'save', 'grant', 'doc'] as const;

/** An app with several pages has a row for each. They have the same key, so the app counts once. */
const uniqueWorks = (rows: readonly WorkRow[]) => [...new Map(rows.map((row) => [row.key, row])).values()];

export function useWorksList(data: WorksData, options: WorksListOptions) {
  const {
    apps,
    jobs = NO_JOBS,
    saves,
    grants,
    docs,
    files,
    sourceFiles,
    loading,
    failed,
    isInitialLoading,
  } = data;
  const { filter, searchText, sortBy, view, language, selectedKeys } = options;
  const today = useToday();
  // The list waits for all kinds of works, but only for a short time.
  const isHidden = useInitialLoading(isInitialLoading);

  const rows = useMemo(
    () => (isHidden ? [] : joinWorks({ apps, jobs, saves, grants, files, docs })),
    [isHidden, apps, jobs, saves, grants, files, docs],
  );
  const sorted = useMemo(() => sortRows(rows, sortBy, language), [rows, sortBy, language]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: after midnight, `today` regroups the works
  const allSections = useMemo(() => workSections(sorted, sortBy), [sorted, sortBy, today]);
  const sections = useMemo(() => {
    const isListed = worksFilter(filter, searchText, sourceFiles);
    return allSections
      .map(({ key, rows }) => ({ key, rows: rows.filter(isListed) }))
      .filter(({ rows }) => rows.length > 0);
  }, [allSections, filter, searchText, sourceFiles]);
  const width = useContentWidth();
  const grid = useMemo(() => workGrid(width), [width]);
  const columns = view === 'grid' ? grid.columns : undefined;
  const cells = useMemo(() => workCells(sections, columns), [sections, columns]);

  const selected = useMemo(
    () =>
      selectedKeys.size
        ? uniqueWorks(sections.flatMap(({ rows }) => rows.filter(({ key }) => selectedKeys.has(key))))
        : [],
    [sections, selectedKeys],
  );
  const kinds = listedKinds(filter);
  const showsJobs = kinds.app && searchText.trim() === '' && !isHidden;
  const visibleJobs = useMemo(
    () => (showsJobs ? jobs.filter(({ status }) => status !== 'done') : NO_JOBS),
    [jobs, showsJobs],
  );
  return {
    cells,
    grid,
    isEmpty: sections.length === 0,
    visibleJobs,
    listLoading: isHidden || KINDS.some((kind) => kinds[kind] && loading[kind]),
    listError: KINDS.some((kind) => kinds[kind] && failed[kind]),
    selected,
    ownsSomething: selected.some(({ kind }) => kind === 'app' || kind === 'doc'),
  };
}

export type WorksList = ReturnType<typeof useWorksList>;
