/*
 * Filters projects and sorts them by how recently something happened in them. A search goes by the
 * times of the project alone, while the order by use also counts the newest chat, whose time comes
 * from a map built beforehand from the thread list.
 */
import type { Project } from '@/api/endpoints/work/projects';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { foldText } from '@/lib/foldText';
import { timestampMillis } from '@/lib/timestamps';

export const activityTime = ({ last_at, updated_at, created_at }: Project) =>
  last_at || updated_at || created_at;

/**
 * A result of NaN or null becomes 0, so projects without a usable time sort last and the
 * comparators subtract real numbers.
 */
const millis = (time: unknown) => timestampMillis(time) || 0;
const millisOf = (project: Project) => millis(activityTime(project));

export function findProjects(projects: readonly Project[], text: string): Project[] {
  const query = foldText(text);
  // `filter` makes a new array, so the sort doesn't reorder the caller's list.
  return projects
    .filter(({ name }) => foldText(name).includes(query))
    .sort((one, other) => millisOf(other) - millisOf(one));
}

export const projectOf = ({ kind, project_id }: ThreadItem): string | null =>
  (kind !== 'room' && project_id) || null;

/** By project id. */
export function newestChatTimes(threads: readonly ThreadItem[]): ReadonlyMap<string, number> {
  const newest = new Map<string, number>();
  for (const thread of threads) {
    const project = projectOf(thread);
    if (project) newest.set(project, Math.max(newest.get(project) ?? 0, millis(thread.last_at)));
  }
  return newest;
}

/** Most recently used first, without archived projects. */
export function projectsByUse(projects: readonly Project[], chatTimes: ReadonlyMap<string, number>) {
  // Takes the latest time, not the first one present: a chat at 500 outranks a `last_at` of 300.
  const usedAt = ({ id, last_at, updated_at, created_at }: Project) =>
    Math.max(chatTimes.get(id) ?? 0, millis(last_at), millis(updated_at ?? created_at));
  return projects
    .filter(({ archived }) => !archived)
    .map((project) => ({ project, at: usedAt(project) }))
    .sort((a, b) => b.at - a.at)
    .map(({ project }) => project);
}
