/*
 * Flattens the drawer's sections into one array of entries, each with a key and a `kind` that
 * tells how to draw it. What belongs to which section is decided by the caller; here just the
 * order is set, and whether a section's heading and rows appear.
 */
import type { Project } from '@/api/endpoints/work/projects';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';
import type { UnsentText } from './unsentTexts';

export type OpenSections = { pinned: boolean; projects: boolean };

type DrawerContents = {
  pinned: {
    topThreads: readonly ThreadItem[];
    projects: readonly Project[];
    otherThreads: readonly ThreadItem[];
  };
  projects: readonly Project[];
  recent: readonly ThreadItem[];
  unsent: readonly UnsentText[];
};

export type DrawerEntry = { key: string } & (
  | { kind: 'thread'; thread: ThreadItem }
  | { kind: 'project'; project: Project }
  | { kind: 'unsent'; unsent: UnsentText }
  | { kind: 'pinned' | 'projects' | 'new project' | 'recents' | 'remote history notice' }
);

/**
 * The kind serves as the key, so each of these entries may occur once in a list.
 */
const sectionEntry = (kind: Exclude<DrawerEntry['kind'], 'thread' | 'project' | 'unsent'>): DrawerEntry => ({
  kind,
  key: kind,
});
export const threadEntry = (thread: ThreadItem): DrawerEntry => ({
  kind: 'thread',
  key: threadKey(thread),
  thread,
});
/**
 * The prefix keeps a text apart from a project with the same id.
 */
const unsentEntry = (unsent: UnsentText): DrawerEntry => ({
  kind: 'unsent',
  key: `unsent:${unsent.key}`,
  unsent,
});
const projectEntry = (project: Project): DrawerEntry => ({
  kind: 'project',
  key: `project:${project.id}`,
  project,
});

export function drawerEntries(
  openSections: OpenSections,
  { pinned, projects, recent, unsent }: DrawerContents,
): DrawerEntry[] {
  // Pinned projects stand between the threads that stay at the top and the other pinned ones.
  const pinnedEntries = [
    ...pinned.topThreads.map(threadEntry),
    ...pinned.projects.map(projectEntry),
    ...pinned.otherThreads.map(threadEntry),
  ];
  // A closed pinned section keeps its heading, so that it can be opened again; an empty one has
  // none. The projects heading and the remote history notice are always there, the latter even
  // without recent chats. Unsent texts come before recent chats.
  return [
    ...(pinnedEntries.length ? [sectionEntry('pinned')] : []),
    ...(openSections.pinned ? pinnedEntries : []),
    sectionEntry('projects'),
    ...(openSections.projects ? [sectionEntry('new project'), ...projects.map(projectEntry)] : []),
    ...(recent.length || unsent.length ? [sectionEntry('recents')] : []),
    sectionEntry('remote history notice'),
    ...unsent.map(unsentEntry),
    ...recent.map(threadEntry),
  ];
}
