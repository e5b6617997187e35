import { useRef, useState } from 'react';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { parseJson } from '@/lib/parseJson';
import { record, text } from '@/lib/readers';
import type { EntryDraft } from './EntryEditor';

/** `draft` is an edited version of the entry. `request` asks the assistant to change the entry. */
export type UnsavedText = {
  draft: EntryDraft | null;
  original: EntryDraft | null;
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
    const next = { ...newest.current, original: draft ? original : (change.draft ?? null), ...change };
    newest.current = next;
    setWritten(next.draft || next.request ? next : null);
    const isNew = next.request !== '' || (next.draft !== null && !sameDraft(next.draft, next.original));
    keepText(name, isNew ? JSON.stringify(next) : null);
  };
  return [writing, write] as const;
}
