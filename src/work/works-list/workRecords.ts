import type { SharedWithMeItem } from '@/api/endpoints/people/sharing';
import type { AppGenJob } from '@/api/endpoints/work/buildJobs';
import type { AppSave, AppShareView, MyApp } from '@/api/endpoints/work/miniApps';
import type { WorkDoc } from '@/api/endpoints/work/works';
import type { DateBucket } from '@/work/library/dateBuckets';
import type { LibraryFile } from '@/work/library/libraryFiles';

export type { AppGenJob, AppSave, AppShareView, MyApp, SharedWithMeItem, WorkDoc };

/** An app with several views has one tile for each view. */
export type AppTile = MyApp & {
  readonly view_key?: string;
  readonly view_label?: string | null;
  /** Name of the whole app, if `title` is the name of a view. */
  readonly repo_title?: string | null;
};

export type LibraryDoc = Omit<WorkDoc, 'file_id'> & LibraryFile & { readonly file_id: string };

/** The user's own app, an app saved from other people, a file or chat shared by others, or a library file. */
export type WorkTarget =
  | { readonly kind: 'app'; readonly item: AppTile }
  | { readonly kind: 'save'; readonly item: AppSave }
  | { readonly kind: 'grant'; readonly item: SharedWithMeItem }
  | { readonly kind: 'doc'; readonly item: LibraryDoc };

export type WorkRow = WorkTarget & {
  /** "app:ID": the same for all views of an app. */
  readonly key: string;
  /** "app:ID:VIEW" */
  readonly cellKey: string;
  readonly title: string;
  readonly pinned: boolean;
  readonly changedAt: number;
  readonly openedAt: number;
};

export type WorkCategory = 'all' | 'docs' | 'images' | 'videos' | 'apps';
export type WorkSort = 'recent' | 'modified' | 'title';

/** "title": the only section of a list that is sorted by title. */
export type SectionKey = 'pinned' | DateBucket | 'title';
export type WorkSection = { readonly key: SectionKey; readonly rows: readonly WorkRow[] };

/** What the list draws as one row: a heading, a work, or a line of the grid. */
export type WorkCell =
  | { readonly type: 'label'; readonly key: string; readonly section: Exclude<SectionKey, 'title'> }
  | { readonly type: 'row'; readonly key: string; readonly row: WorkRow }
  | { readonly type: 'tiles'; readonly key: string; readonly rows: readonly WorkRow[] };
