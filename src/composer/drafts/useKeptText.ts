import { useState } from 'react';
import { session } from '@/api/session/session';
import { keepComposerDraft, readComposerDraft, useComposerDraftsReady } from './composerDrafts';
import { emptyDraft } from './draft';

// Text in forms is stored as a draft until it is saved. `name` is the draft's name, such as "memory:new".

export const keptText = (name: string): string | null =>
  readComposerDraft(session.getUserId(), name)?.text || null;

export const keepText = (name: string, text: string | null) =>
  keepComposerDraft(session.getUserId(), name, { ...emptyDraft(), text: text ?? '' });

/** The kept text and a function that changes it, for prompts, which have a state of their own while they are open. */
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
