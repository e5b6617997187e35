import type { Project } from '@/api/endpoints/work/projects';
import type { FirstMessage } from '@/composer/drafts/composerDrafts';
import { type ThreadItem, threadKey } from '@/conversations/threads/threadRecords';

export type OpenSections = { pinned: boolean; projects: boolean };

type DrawerContents = {
  pinned: { first: readonly ThreadItem[]; projects: readonly Project[]; others: readonly ThreadItem[] };
  projects: readonly Project[];
  recent: readonly ThreadItem[];
  questions: readonly FirstMessage[];
};

export type DrawerEntry = { key: string } & (
  | { kind: 'thread'; thread: ThreadItem }
  | { kind: 'project'; project: Project }
  | { kind: 'question'; question: FirstMessage }
  | { kind: 'pinned' | 'projects' | 'new project' | 'recents' | 'remote history' }
);

const plain = (kind: Exclude<DrawerEntry['kind'], 'thread' | 'project' | 'question'>): DrawerEntry => ({
  kind,
  key: kind,
});
export const threadEntry = (thread: ThreadItem): DrawerEntry => ({
  kind: 'thread',
  key: threadKey(thread),
  thread,
});
const questionEntry = (question: FirstMessage): DrawerEntry => ({
  kind: 'question',
  key: `question:${question.chatKey}`,
  question,
});
const projectEntry = (project: Project): DrawerEntry => ({
  kind: 'project',
  key: `project:${project.id}`,
  project,
});

export function drawerEntries(
  open: OpenSections,
  { pinned, projects, recent, questions }: DrawerContents,
): DrawerEntry[] {
  const pinnedEntries = [
    ...pinned.first.map(threadEntry),
    ...pinned.projects.map(projectEntry),
    ...pinned.others.map(threadEntry),
  ];
  return [
    ...(pinnedEntries.length ? [plain('pinned')] : []),
    ...(open.pinned ? pinnedEntries : []),
    plain('projects'),
    ...(open.projects ? [plain('new project'), ...projects.map(projectEntry)] : []),
    ...(recent.length || questions.length ? [plain('recents')] : []),
    plain('remote history'),
    ...questions.map(questionEntry),
    ...recent.map(threadEntry),
  ];
}
