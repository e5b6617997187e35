import type { TextKey } from '@/i18n/translation';
import { addedLines } from '@/lib/addedLines';
import type { EntryDraft } from './EntryEditor';
import {
  isAboutYou,
  type MemoryEntry,
  type MemoryState,
  memoryLines,
  TOPIC_TEXT_MAX,
  topicsOf,
} from './memoryRecords';

const without = (entries: readonly MemoryEntry[] | null | undefined, id: string) =>
  (entries ?? []).filter((one) => one.id !== id);

/**
 * Older servers send `facts` instead of `topics`. All facts are converted, because a single changed topic
 * would hide the others.
 */
const withTopics = (memory: MemoryState): MemoryState =>
  memory.topics || !memory.facts ? memory : { ...memory, topics: topicsOf(memory), facts: null };

/** Replaces an entry, or removes it if there is no replacement. */
export function patchEntry(before: MemoryState, id: string, replacement?: MemoryEntry | null): MemoryState {
  const memory = withTopics(before);
  if (!replacement) return { ...memory, you: without(memory.you, id), topics: without(memory.topics, id) };
  return isAboutYou(replacement.id)
    ? { ...memory, you: [...without(memory.you, id), replacement] }
    : { ...memory, topics: [replacement, ...without(memory.topics, id)] };
}

/**
 * Returns the user's version of an entry, followed by lines that another device or the assistant has added
 * since the user started writing. `dropsLines` is true if those lines don't fit.
 */
export function withLinesFromOthers(
  written: EntryDraft,
  original: EntryDraft,
  newest: MemoryEntry,
): { entry: EntryDraft; dropsLines: boolean } {
  const added = addedLines(memoryLines(newest), memoryLines(original), memoryLines(written));
  const text = [written.text.trimEnd(), ...added].join('\n');
  const keepsTitle = isAboutYou(newest.id) || written.title !== original.title;
  const dropsLines = added.length > 0 && text.length > TOPIC_TEXT_MAX;
  return {
    entry: {
      title: keepsTitle ? written.title : (newest.title ?? ''),
      text: added.length && !dropsLines ? text : written.text,
    },
    dropsLines,
  };
}

export const emptied = (memory: MemoryState): MemoryState => ({ ...memory, you: [], topics: [], facts: [] });

/** Returns a function that chooses the error text by the HTTP status. */
export const entryFailure =
  (defaultText: TextKey, unavailableText: TextKey = defaultText) =>
  (status: number | null): TextKey => {
    if (status === 404) return 'memory.gone';
    if (status === 409) return 'memory.busy';
    return status === 503 ? unavailableText : defaultText;
  };
