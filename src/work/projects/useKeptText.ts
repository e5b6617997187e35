import { useState } from 'react';
import { useAuth } from '@/auth/AuthProvider';
import {
  keepComposerDraft,
  readComposerDraft,
  useComposerDraftsReady,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';

/** What is typed and not saved yet; null for nothing. It is still there when the page or the app was closed. */
export function useKeptText(name: string): [string | null, (text: string | null) => void] {
  const { user } = useAuth();
  // What the last run of the app left may come a little later than the page.
  useComposerDraftsReady();
  const [typed, setTyped] = useState<string | null>(null);
  const keep = (text: string | null) => {
    setTyped(text);
    keepComposerDraft(user?.id, name, { ...emptyDraft(), text: text ?? '' });
  };
  return [typed ?? (readComposerDraft(user?.id, name)?.text || null), keep];
}
