import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { api } from '@/api/api';
import { dropFromList, dropFromListField } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { dropLibraryFiles } from '@/work/library/libraryFiles';
import { APP_LIST_QUERIES, FILE_LIST_QUERIES } from '@/work/library/workListQueries';
import type { AppSave, MyApp, SharedWithMeItem, WorkTarget } from '@/work/works-list/workRecords';
import { keyOf } from '@/work/works-list/workRows';

const QUERIES_BY_KIND: Readonly<Record<WorkTarget['kind'], readonly QueryKey[]>> = {
  app: APP_LIST_QUERIES,
  doc: FILE_LIST_QUERIES,
  save: [['app-saves']],
  grant: [['shared-with-me']],
};

const deleteWork = ({ kind, item }: WorkTarget, ownerId: string): Promise<unknown> => {
  switch (kind) {
    case 'app':
      return api.deleteApp(item.id);
    case 'save':
      return api.removeAppSave(item.token);
    case 'grant':
      return api.removeSharedWithMe(item.kind ?? '', item.resource_id, { ownerId });
    case 'doc':
      return api.kbDeleteItem({ file_id: item.file_id });
  }
};

/** Other people's works are only removed from the list. Returns the works that the server refused to delete. */
export function deleteWorks(client: QueryClient, targets: readonly WorkTarget[], ownerId: string) {
  const keys = new Set(targets.map(keyOf));
  return deleteEach(client, targets, {
    edits: [
      dropFromList<MyApp>(['my-apps'], (item) => keys.has(keyOf({ kind: 'app', item }))),
      dropFromList<AppSave>(['app-saves'], (item) => keys.has(keyOf({ kind: 'save', item }))),
      dropFromListField<SharedWithMeItem>(['shared-with-me'], 'items', (item) =>
        keys.has(keyOf({ kind: 'grant', item })),
      ),
      dropLibraryFiles(new Set(targets.flatMap(({ kind, item }) => (kind === 'doc' ? item.file_id : [])))),
    ],
    deleteItem: (target) => deleteWork(target, ownerId),
    reload: [...new Set(targets.flatMap(({ kind }) => QUERIES_BY_KIND[kind]))],
    concurrency: 1,
  });
}
