import type { Project } from '@/api/endpoints/work/projects';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { parseTs } from '@/lib/timestamps';
import { projectOf, projectsByUse } from '@/work/projects/projectOrder';

const RECENT_PROJECTS = 5;

const millis = (time: unknown) => parseTs(time)?.getTime() ?? 0;

/** The projects that the drawer shows, most recently used first. */
export function chooseProjects(projects: readonly Project[], chatTimes: ReadonlyMap<string, number>) {
  const byUse = projectsByUse(projects, chatTimes);
  return {
    pinned: byUse.filter(({ pinned }) => pinned),
    recent: byUse.filter(({ pinned }) => !pinned).slice(0, RECENT_PROJECTS),
  };
}

type ProjectFolders = {
  /** By project id, newest first. */
  chats: ReadonlyMap<string, readonly ThreadItem[]>;
  /** The number of a project's chats that stay pinned outside of its folder. */
  pinnedOutside: ReadonlyMap<string, number>;
  filed: ReadonlySet<ThreadItem>;
};

/** Pinned chats with the assistant or the service stay at the top, even if they belong to a project. */
export const staysAtTop = ({ pinned, kind, official }: ThreadItem) =>
  pinned === true && (kind === 'ai' || official === true);

/** Groups chats into the folders of the shown projects. Chats of other projects stay in the list. */
export function fileThreads(
  threads: readonly ThreadItem[],
  shownProjects: ReadonlySet<string>,
): ProjectFolders {
  const chats = new Map<string, ThreadItem[]>();
  const pinnedOutside = new Map<string, number>();
  const filed = new Set<ThreadItem>();

  for (const thread of threads) {
    const project = projectOf(thread);
    if (!project || !shownProjects.has(project)) continue;
    if (staysAtTop(thread)) {
      pinnedOutside.set(project, (pinnedOutside.get(project) ?? 0) + 1);
      continue;
    }
    const folder = chats.get(project);
    if (folder) folder.push(thread);
    else chats.set(project, [thread]);
    filed.add(thread);
  }

  const lastMessageAt = new Map([...filed].map((thread) => [thread, millis(thread.last_at)]));
  for (const folder of chats.values())
    folder.sort((a, b) => (lastMessageAt.get(b) ?? 0) - (lastMessageAt.get(a) ?? 0));
  return { chats, pinnedOutside, filed };
}
