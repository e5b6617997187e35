import { useRef, useState } from 'react';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { record, text } from '@/lib/readers';
import type { EntryDraft } from './EntryEditor';

export type UnsavedText = {
  /** The entry as the user is editing it. */
  draft: EntryDraft | null;
  /** The entry as it was when the user began to edit it. */
  original: EntryDraft | null;
  /** What the assistant should change in the entry. */
  request: string;
};

const readDraft = record({ title: text, text });
const readWriting = record({ request: text }, { draft: readDraft, original: readDraft });

const NOTHING: UnsavedText = { draft: null, original: null, request: '' };

const sameDraft = (one: EntryDraft | null, other: EntryDraft | null) =>
  one?.title === other?.title && one?.text === other?.text;

export function useUnsavedText(name: string) {
  useComposerDraftsReady();
  const [written, setWritten] = useState<UnsavedText | null>(null);
  const writing = written ?? { ...NOTHING, ...readWriting(parseJson(keptText(name) ?? '')) };
  const newest = useRef(writing);
  newest.current = writing;

  const write = (change: Partial<UnsavedText>) => {
    const { draft, original } = newest.current;
    // Editing starts with the saved entry as first draft.
    const startedWith = draft ? original : (change.draft ?? null);
    const next = { ...newest.current, original: startedWith, ...change };
    newest.current = next;
    setWritten(next.draft || next.request ? next : null);
    const hasChanges = next.request !== '' || (next.draft !== null && !sameDraft(next.draft, next.original));
    keepText(name, hasChanges ? JSON.stringify(next) : null);
  };
  return [writing, write] as const;
}
