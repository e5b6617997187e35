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
const readUnsavedText = record({ request: text }, { draft: readDraft, original: readDraft });

const NOTHING: UnsavedText = { draft: null, original: null, request: '' };

const sameDraft = (one: EntryDraft | null, other: EntryDraft | null) =>
  one?.title === other?.title && one?.text === other?.text;

/** What the user has written about a memory entry. Kept until it is saved, also when Android ends the app. */
export function useUnsavedText(name: string) {
  useComposerDraftsReady();
  const [changed, setChanged] = useState<UnsavedText | null>(null);
  const current = changed ?? { ...NOTHING, ...readUnsavedText(parseJson(keptText(name) ?? '')) };
  const latest = useRef(current);
  latest.current = current;

  const write = (change: Partial<UnsavedText>) => {
    const { draft, original } = latest.current;
    // Editing starts with the saved entry as first draft.
    const originalNow = draft ? original : (change.draft ?? null);
    const next = { ...latest.current, original: originalNow, ...change };
    latest.current = next;
    setChanged(next.draft || next.request ? next : null);
    const hasChanges = next.request !== '' || (next.draft !== null && !sameDraft(next.draft, next.original));
    keepText(name, hasChanges ? JSON.stringify(next) : null);
  };
  return [current, write] as const;
}
