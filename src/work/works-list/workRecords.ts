import type { SharedWithMeItem } from '@/api/endpoints/people/sharing';
import type { AppGenJob } from '@/api/endpoints/work/buildJobs';
import type { AppSave, AppShareView, MyApp } from '@/api/endpoints/work/miniApps';
import type { WorkDoc } from '@/api/endpoints/work/works';
import type { DateBucket } from '@/work/library/dateBuckets';
import type { LibraryFile } from '@/work/library/libraryFiles';

export type { AppGenJob, AppSave, AppShareView, MyApp, SharedWithMeItem, WorkDoc };

/** An entry for an app. An app with several views has one entry for each. */
export type AppTile = MyApp & {
  readonly view_key?: string;
  readonly view_label?: string | null;
  /** The name of the whole app, when `title` is that of a view. */
  readonly repo_title?: string | null;
};

/** A library file, merged with its record as a work. */
export type LibraryDoc = Omit<WorkDoc, 'file_id'> & LibraryFile & { readonly file_id: string };

/** One work: the user's own app, an app saved from others, something shared by others, or a file. */
export type WorkTarget =
  | { readonly kind: 'app'; readonly item: AppTile }
  | { readonly kind: 'save'; readonly item: AppSave }
  | { readonly kind: 'grant'; readonly item: SharedWithMeItem }
  | { readonly kind: 'doc'; readonly item: LibraryDoc };

export type WorkRow = WorkTarget & {
  /** Identifies the work for selection and deletion. All views of an app have the same key. */
  readonly key: string;
  /** Unique in the list, also among the views of an app. */
  readonly cellKey: string;
  readonly title: string;
  readonly pinned: boolean;
  /** In milliseconds; 0 when unknown. */
  readonly changedAt: number;
  readonly openedAt: number;
};

export type WorkCategory = 'all' | 'docs' | 'images' | 'videos' | 'apps';
export type WorkSort = 'recent' | 'modified' | 'title';

export type SectionKey = 'pinned' | DateBucket | 'title';
export type WorkSection = { readonly key: SectionKey; readonly rows: readonly WorkRow[] };

/** One item of the FlatList: a heading, a row, or a line of tiles. */
export type WorkCell =
  | { readonly type: 'label'; readonly key: string; readonly section: SectionKey }
  | { readonly type: 'row'; readonly key: string; readonly row: WorkRow }
  | { readonly type: 'tiles'; readonly key: string; readonly rows: readonly WorkRow[] };
