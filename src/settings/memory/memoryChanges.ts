import type { TextKey } from '@/i18n/translation';
import type { MemoryEntry, MemoryState } from './memoryRecords';
import { isAboutYou, topicsOf } from './memoryRecords';

/** The answer of the assistant that was asked to change an entry. Without a topic, there is nothing left of it. */
export type MemoryRevision = { changed?: boolean | null; topic?: MemoryEntry | null };

const without = (entries: readonly MemoryEntry[] | null | undefined, id: string) =>
  (entries ?? []).filter((one) => one.id !== id);

/** Older servers tell of facts in place of topics. One changed entry among them must not hide the others. */
const withTopics = (memory: MemoryState): MemoryState =>
  memory.topics || !memory.facts ? memory : { ...memory, topics: topicsOf(memory), facts: null };

/** The memory after an entry was saved, revised or deleted. What was changed last stands first. */
export function patchEntry(before: MemoryState, id: string, replacement?: MemoryEntry | null): MemoryState {
  const memory = withTopics(before);
  if (!replacement) return { ...memory, you: without(memory.you, id), topics: without(memory.topics, id) };
  return isAboutYou(replacement.id)
    ? { ...memory, you: [...without(memory.you, id), replacement] }
    : { ...memory, topics: [replacement, ...without(memory.topics, id)] };
}

export const emptied = (memory: MemoryState): MemoryState => ({ ...memory, you: [], topics: [], facts: [] });

/** Why an entry could not be changed. */
export const entryFailure =
  (usual: TextKey, unavailable: TextKey = usual) =>
  (status: number | null): TextKey => {
    if (status === 404) return 'memory.gone';
    if (status === 409) return 'memory.busy';
    return status === 503 ? unavailable : usual;
  };
