import { useState } from 'react';
import { session } from '@/api/session/session';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

/** What is typed and not saved yet; null for nothing. It is still there when the page or the app was closed. */
export function useKeptText(name: string): [string | null, (text: string | null) => void] {
  const userId = session.getUserId();
  // What the last run of the app left may come a little later than the page.
  useComposerDraftsReady();
  const [typed, setTyped] = useState<string | null>(null);
  const keep = (text: string | null) => {
    setTyped(text);
    keepComposerDraft(userId, name, { ...emptyDraft(), text: text ?? '' });
  };
  return [typed ?? (readComposerDraft(userId, name)?.text || null), keep];
}
