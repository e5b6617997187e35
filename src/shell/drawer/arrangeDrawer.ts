/*
 * Turns the loaded threads, the projects and the unsent texts into what the drawer shows. Threads
 * are first summarized by page, then projects are chosen, then chats are filed into the folders of
 * the projects on show, and whatever is left goes to the flat list. The last result is kept in the
 * module and shared by all callers.
 */
import type { Project } from '@/api/endpoints/work/projects';
import { sidebarThreads, type ThreadItem, type ThreadsPage } from '@/conversations/threads/threadRecords';
import { memoize } from '@/lib/memoize';
import { newestChatTimes } from '@/work/projects/projectOrder';
import { drawerEntries, type OpenSections } from './drawerEntries';
import { chooseProjects, fileThreads, staysAtTop } from './projects/projectFolders';
import type { UnsentText } from './unsentTexts';

const unreadIn = (threads: readonly ThreadItem[]) =>
  threads.reduce((sum, { unread }) => sum + (unread ?? 0), 0);

/**
 * Depends on the page alone, so opening a section needs no new summary. Unread messages of rooms
 * are counted over all threads, not just the listed ones.
 */
const summarizeThreads = memoize(({ threads }: ThreadsPage) => {
  const listed = sidebarThreads(threads);
  return {
    listed,
    pinned: listed.filter(({ pinned }) => pinned),
    unpinned: listed.filter(({ pinned }) => !pinned),
    chatTimes: newestChatTimes(threads),
    friendsUnread: unreadIn(threads.filter(({ kind }) => kind === 'room')),
  };
});

/**
 * Constants, because a new default object at each call would never equal the last input.
 */
const NO_PAGE: ThreadsPage = { threads: [] };
const NO_TEXTS: readonly UnsentText[] = [];

function arrange(
  page: ThreadsPage,
  projects: readonly Project[],
  openSections: OpenSections,
  unsent: readonly UnsentText[],
) {
  const { listed, pinned, unpinned, chatTimes, friendsUnread } = summarizeThreads(page);
  const { pinned: pinnedProjects, recent: recentProjects } = chooseProjects(projects, chatTimes);
  const shownProjects = [
    ...(openSections.pinned ? pinnedProjects : []),
    ...(openSections.projects ? recentProjects : []),
  ];
  // Only projects on show get folders. With their section closed, their unpinned chats are
  // therefore in the recent list instead of vanishing.
  const folders = fileThreads(listed, new Set(shownProjects.map(({ id }) => id)));
  // `filed` is asked for the thread object itself, so these lists must hold the same objects as
  // `listed`, not copies.
  const outsideFolders = (threads: readonly ThreadItem[]) =>
    threads.filter((thread) => !folders.filed.has(thread));
  // Pinned chats inside a folder are left out, so they aren't listed twice or counted in
  // `pinnedUnread`.
  const pinnedOutsideFolders = outsideFolders(pinned);

  return {
    listed,
    /** Threads of the selection mode, which has no folders. */
    pickable: [...pinned, ...unpinned],
    entries: drawerEntries(openSections, {
      pinned: {
        topThreads: pinnedOutsideFolders.filter(staysAtTop),
        projects: pinnedProjects,
        otherThreads: pinnedOutsideFolders.filter((thread) => !staysAtTop(thread)),
      },
      projects: recentProjects,
      recent: outsideFolders(unpinned),
      unsent,
    }),
    pinnedUnread: unreadIn(pinnedOutsideFolders),
    folders,
    friendsUnread,
  };
}

export type DrawerArrangement = ReturnType<typeof arrange>;

let latest: { input: Parameters<typeof arrange>; arranged: DrawerArrangement } | undefined;

/**
 * Arranges chats, folders of projects and unsent texts as the drawer lists them. Returns the last result if
 * nothing has changed, so that the reopened drawer isn't rendered again.
 */
export function arrangeDrawer(
  page: ThreadsPage = NO_PAGE,
  projects: readonly Project[],
  openSections: OpenSections,
  unsent: readonly UnsentText[] = NO_TEXTS,
): DrawerArrangement {
  const input: Parameters<typeof arrange> = [page, projects, openSections, unsent];
  // Compares by identity: changing a page or an array in place would return the old arrangement.
  // Only one result is kept, so callers with different inputs would displace each other's.
  if (latest && input.every((part, index) => part === latest?.input[index])) return latest.arranged;
  latest = { input, arranged: arrange(...input) };
  return latest.arranged;
}
