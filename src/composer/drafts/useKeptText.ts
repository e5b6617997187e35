import { useState } from 'react';
import { session } from '@/api/session/session';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

export const keptText = (name: string): string | null =>
  readComposerDraft(session.getUserId(), name)?.text || null;

export const keepText = (name: string, text: string | null) =>
  keepComposerDraft(session.getUserId(), name, { ...emptyDraft(), text: text ?? '' });

/** For prompts, which keep their own state while they are open. */
export const keptInPrompt = (name: string) =>
  [keptText(name), (text: string | null) => keepText(name, text)] as const;

/** A typed text that isn't saved yet survives closing the page or the app. */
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
