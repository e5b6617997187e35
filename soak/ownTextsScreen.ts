/*
 * Runs the data hooks behind two text editors without drawing anything, so that code can act as
 * their user. `showTexts` mounts `Page`, which loads the project, the conversation titles and the
 * memory entry, and hands the data to components that return null. What they produce lands in the
 * module-wide `shown`: each render puts a fresh editor there, with the values and functions of
 * that render. Callers therefore have to read `shown` again after a change instead of keeping an
 * editor.
 */
import { useQuery } from '@tanstack/react-query';
import { createElement } from 'react';
import { api } from '@/api/api';
import type { Project } from '@/api/endpoints/work/projects';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { aboutYou, type MemoryEntry, memoryLines } from '@/settings/memory/memoryRecords';
import { useMemory } from '@/settings/memory/useMemory';
import { useUnsavedText } from '@/settings/memory/useUnsavedText';
import { createToasts } from '@/ui/notices/toasts';
import { ToastContext } from '@/ui/notices/useToast';
import { useInstructions } from '@/work/projects/useInstructions';
import { showWithoutViews } from './showWithoutViews';

// The pages of profile and project instructions, without views. Each app loads this module anew.

export const ENTRY = 'profile';

type Editor = {
  text: string;
  isWriting: boolean;
  busy: boolean;
  write(text: string): void;
  save(): Promise<unknown>;
};
type Shown = {
  /** `asks`: another device has saved a different text, and the app offers to keep both. */
  project: (Editor & { saved: string; asks: boolean; join(): void }) | null;
  entry: Editor | null;
  titles: ReadonlyMap<string, string>;
};
export const shown: Shown = { project: null, entry: null, titles: new Map() };

function Instructions({ project }: { project: Project }) {
  const { replacement, busy, isConfirmingReplace, cancelReplace, save } = useInstructions(project, () => {});
  shown.project = {
    text: replacement.text,
    isWriting: replacement.draft !== null,
    busy,
    write: replacement.write,
    save,
    saved: project.instructions ?? '',
    asks: isConfirmingReplace,
    // Ends the pending question first, then joins. `join` may be absent, and then only the
    // question goes away.
    join() {
      cancelReplace();
      replacement.join?.();
    },
  };
  return null;
}

function Entry({ memory, entry }: { memory: ReturnType<typeof useMemory>; entry: MemoryEntry }) {
  const [{ draft, original }, write] = useUnsavedText(`memory:${memory.scopeProjectId ?? ''}:${entry.id}`);
  const saved = { title: '', text: memoryLines(entry).join('\n') };
  shown.entry = {
    text: (draft ?? saved).text,
    isWriting: draft !== null,
    busy: memory.running !== null,
    write(text) {
      // A first change hands in the saved text and then the typed one. `draft` belongs to this
      // render, so a second call before the next render takes this path too.
      if (!draft) write({ draft: saved });
      write({ draft: { title: '', text } });
    },
    async save() {
      if (!draft) return;
      // After a failure the draft goes back together with the `original` it was based on; after a
      // success it is cleared.
      const isSaved = await memory.saveEntry(entry.id, draft, original, () => true);
      write(isSaved ? { draft: null } : { draft, original });
    },
  };
  return null;
}

function Page({ projectId, ownerId }: { projectId: string; ownerId: string }) {
  const { data: project } = useQuery({
    queryKey: ['project', projectId],
    queryFn: () => api.getProject(projectId),
  });
  const { data: page } = useQuery(threadsQuery);
  const memory = useMemory(ownerId, '');
  // Until the memory has loaded this is undefined, and no editor for the entry is mounted.
  const entry = memory.query.data && aboutYou(memory.query.data).find(({ id }) => id === ENTRY);
  shown.titles = new Map(page?.threads.map(({ id, title }) => [String(id), title ?? '']));
  return [
    project && createElement(Instructions, { key: 'project', project }),
    entry && createElement(Entry, { key: 'entry', memory, entry }),
  ];
}

/** Returns a function that closes the pages. */
export function showTexts(projectId: string): () => void {
  const toasts = createToasts();
  const page = createElement(Page, { projectId, ownerId: session.getUserId() ?? '' });
  const hide = showWithoutViews(queryClient, createElement(ToastContext, { value: toasts }, page));
  // Hiding comes before the reset, since a render after it would fill `shown` again. `titles` keep
  // their last state.
  return () => {
    hide();
    toasts.close();
    Object.assign(shown, { project: null, entry: null });
  };
}
