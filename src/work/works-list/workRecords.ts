import type { SharedWithMeItem } from '@/api/endpoints/people/sharing';
import type { AppGenJob } from '@/api/endpoints/work/buildJobs';
import type { AppSave, AppShareView, MyApp } from '@/api/endpoints/work/miniApps';
import type { WorkDoc } from '@/api/endpoints/work/works';
import type { DateBucket } from '@/work/library/dateBuckets';
import type { LibraryFile } from '@/work/library/libraryFiles';

export type { AppGenJob, AppSave, AppShareView, MyApp, SharedWithMeItem, WorkDoc };

/** An app as it is listed: one that has several views stands there once for each. */
export type AppTile = MyApp & {
  readonly view_key?: string;
  readonly view_label?: string | null;
  /** The name of the whole app. */
  readonly repo_title?: string | null;
};

/** A file of the library, with what is known of it as a work. */
export type LibraryDoc = Omit<WorkDoc, 'file_id'> & LibraryFile & { readonly file_id: string };

/** What can be opened, picked and deleted: an own app, an app or something else of others, or a file. */
export type WorkTarget =
  | { readonly kind: 'app'; readonly item: AppTile }
  | { readonly kind: 'save'; readonly item: AppSave }
  | { readonly kind: 'grant'; readonly item: SharedWithMeItem }
  | { readonly kind: 'doc'; readonly item: LibraryDoc };

export type WorkRow = WorkTarget & {
  /** Picking, hiding and deletion go by it. The views of one app share theirs. */
  readonly key: string;
  /** Tells the views of one app apart, too. */
  readonly cellKey: string;
  readonly title: string;
  readonly pinned: boolean;
  /** Milliseconds; 0 when nobody knows. */
  readonly changedAt: number;
  readonly openedAt: number;
};

export type WorkCategory = 'all' | 'docs' | 'images' | 'videos' | 'apps';
export type WorkSort = 'recent' | 'modified' | 'title';

export type SectionKey = 'pinned' | DateBucket | 'title';
export type WorkSection = { readonly key: SectionKey; readonly rows: readonly WorkRow[] };

/** What the list draws at once: a heading, a row, or a line of tiles. */
export type WorkCell =
  | { readonly type: 'label'; readonly key: string; readonly section: SectionKey }
  | { readonly type: 'row'; readonly key: string; readonly row: WorkRow }
  | { readonly type: 'tiles'; readonly key: string; readonly rows: readonly WorkRow[] };
