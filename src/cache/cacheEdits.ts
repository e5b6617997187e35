import type { QueryKey } from '@tanstack/react-query';
import type { ThreadItem, ThreadsPage } from '@/conversations/threads/threadRecords';
import { type Fields, isRecord } from '@/lib/isRecord';
import type { CacheEdit } from './optimistic';

type ThreadTest = (thread: ThreadItem) => boolean;

// The functions below return edits for `optimistic`.

const isThreadsPage = (data: unknown): data is ThreadsPage => isRecord(data) && Array.isArray(data.threads);

const hasId =
  (id: string) =>
  (item: unknown): boolean =>
    isRecord(item) && item.id !== undefined && item.id !== null && String(item.id) === id;

/** The field with the lower count, or nothing if the data have no such count. */
function withLowerCount(data: object, field: string, count: number) {
  const total: unknown = Reflect.get(data, field);
  return Number.isFinite(total) ? { [field]: Math.max(0, Number(total) - count) } : {};
}

/** Returns the same list if no item passes the test, so that nothing renders again. */
function patchMatching<T>(items: readonly T[], test: (item: T) => boolean, patch: object): readonly T[] {
  if (!items.some(test)) return items;
  return items.map((item) => (test(item) ? { ...item, ...patch } : item));
}

function changeListField(
  data: unknown,
  field: string,
  change: (items: readonly unknown[]) => readonly unknown[],
) {
  if (!isRecord(data)) return data;
  const items = data[field];
  if (!Array.isArray(items)) return data;
  const next = change(items);
  return next === items ? data : { ...data, [field]: next };
}

export function dropThreads(test: ThreadTest): CacheEdit {
  return {
    key: ['threads'],
    update(data) {
      if (!isThreadsPage(data)) return data;
      let unread = 0;
      const threads = data.threads.filter((thread) => {
        const isDropped = test(thread);
        if (isDropped) unread += thread.unread ?? 0;
        return !isDropped;
      });
      if (threads.length === data.threads.length) return data;
      return { ...data, threads, ...withLowerCount(data, 'unread_total', unread) };
    },
  };
}

export const editThreads = (test: ThreadTest, patch: Partial<ThreadItem>): CacheEdit => ({
  key: ['threads'],
  update(data) {
    if (!isThreadsPage(data)) return data;
    const threads = patchMatching(data.threads, test, patch);
    return threads === data.threads ? data : { ...data, threads };
  },
});

export const dropProject = (id: string): CacheEdit => ({
  key: ['projects'],
  update: (data) =>
    changeListField(data, 'projects', (projects) => projects.filter((project) => !hasId(id)(project))),
});

/** The list with the key ['projects'] has no archived projects, so an archived one leaves it. */
export function editProject(id: string, patch: Fields): CacheEdit[] {
  return [
    {
      key: ['projects'],
      update: (data, queryKey) =>
        patch.archived === true && queryKey.length === 1
          ? dropProject(id).update(data, queryKey)
          : changeListField(data, 'projects', (projects) => patchMatching(projects, hasId(id), patch)),
    },
    {
      key: ['project', id],
      exact: true,
      update: (data) => (isRecord(data) ? { ...data, ...patch } : data),
    },
  ];
}

/** The total is also reduced if the page hasn't loaded the item yet. */
export function dropFromProject(projectId: string, field: 'chats' | 'files', itemId: string): CacheEdit {
  const count = field === 'chats' ? 'chat_count' : 'file_count';
  return {
    key: ['project', projectId],
    exact: true,
    update(data) {
      if (!isRecord(data)) return data;
      const items = data[field];
      if (!Array.isArray(items)) return data;
      return {
        ...data,
        [field]: items.filter((item) => !hasId(itemId)(item)),
        ...withLowerCount(data, count, 1),
      };
    },
  };
}

export const editInList = (key: QueryKey, id: string, patch: Fields): CacheEdit => ({
  key,
  update: (data) => (Array.isArray(data) ? patchMatching(data, hasId(id), patch) : data),
});

export const dropFromList = <T>(key: QueryKey, test: (item: T) => boolean): CacheEdit => ({
  key,
  update: (data) => (Array.isArray(data) ? data.filter((item: T) => !test(item)) : data),
});

export const dropFromListField = <T>(
  key: QueryKey,
  field: string,
  test: (item: T) => boolean,
): CacheEdit => ({
  key,
  update: (data) => changeListField(data, field, (items) => items.filter((item) => !test(item as T))),
});
