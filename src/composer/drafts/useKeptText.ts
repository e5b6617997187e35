import { useState } from 'react';
import { session } from '@/api/session/session';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

/** What was typed under a name and not saved yet; null for nothing. */
export const keptText = (name: string): string | null =>
  readComposerDraft(session.getUserId(), name)?.text || null;

export const keepText = (name: string, text: string | null) =>
  keepComposerDraft(session.getUserId(), name, { ...emptyDraft(), text: text ?? '' });

/** For a prompt, which shows what it began with until it closes. */
export const keptInPrompt = (name: string) =>
  [keptText(name), (text: string | null) => keepText(name, text)] as const;

/** What is typed and not saved yet; null for nothing. It is still there when the page or the app was closed. */
export function useKeptText(name: string): [string | null, (text: string | null) => void] {
  // What the last run of the app left may come a little later than the page.
  useComposerDraftsReady();
  const [typed, setTyped] = useState<string | null>(null);
  const keep = (text: string | null) => {
    setTyped(text);
    keepText(name, text);
  };
  return [typed ?? keptText(name), keep];
}
