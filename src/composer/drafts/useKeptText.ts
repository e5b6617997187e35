import { useState } from 'react';
import { session } from '@/api/session/session';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

/** The unsaved text that was typed under this name; null if none. */
export const keptText = (name: string): string | null =>
  readComposerDraft(session.getUserId(), name)?.text || null;

export const keepText = (name: string, text: string | null) =>
  keepComposerDraft(session.getUserId(), name, { ...emptyDraft(), text: text ?? '' });

/** The text and its setter for a prompt, which keeps its own state while it is open. */
export const keptInPrompt = (name: string) =>
  [keptText(name), (text: string | null) => keepText(name, text)] as const;

/** A typed text that isn't saved yet; null if none. It survives closing the page or the app. */
export function useKeptText(name: string): [string | null, (text: string | null) => void] {
  // Renders again when the stored drafts are loaded.
  useComposerDraftsReady();
  const [typed, setTyped] = useState<string | null>(null);
  const keep = (text: string | null) => {
    setTyped(text);
    keepText(name, text);
  };
  return [typed ?? keptText(name), keep];
}
