import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import type { WorkSort } from '@/work/works-list/workRecords';

const VIEW_KEY = 'qel.works.view';
const SORT_KEY = 'qel.works.sort';

type WorksView = 'list' | 'grid';

const filesTabView = createStore<{ view: WorksView; sortBy: WorkSort }>({ view: 'list', sortBy: 'recent' });
let hasRestored = false;

export const useFilesTabView = () => filesTabView.use();

export async function restoreFilesTabView() {
  if (hasRestored) return;
  hasRestored = true;
  const viewBeforeReading = filesTabView.get();
  const read = (key: string) => keyValueStorage.getItem(key).catch(() => null);
  const [view, sortBy] = await Promise.all([read(VIEW_KEY), read(SORT_KEY)]);
  // The user has changed the view meanwhile.
  if (filesTabView.get() !== viewBeforeReading) return;
  filesTabView.set({
    view: view === 'grid' ? view : 'list',
    sortBy: sortBy === 'modified' || sortBy === 'title' ? sortBy : 'recent',
  });
}

function save(key: string, value: string) {
  keyValueStorage.setItem(key, value).catch(() => {});
}

export function switchView() {
  const view = filesTabView.get().view === 'grid' ? 'list' : 'grid';
  filesTabView.set({ ...filesTabView.get(), view });
  save(VIEW_KEY, view);
}

export function sortWorks(sortBy: WorkSort) {
  filesTabView.set({ ...filesTabView.get(), sortBy });
  save(SORT_KEY, sortBy);
}
