import { useState } from 'react';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { keepTypedTexts, type Texts, typedTexts } from './typedTexts';

/**
 * What is typed into a request, by field. But for secrets, it outlives a card that scrolls far out of view, and an app
 * that the system ends while its user looks something up elsewhere.
 */
export function useTypedTexts(card: BrowserLoginRequest, isSecret: (id: string) => boolean = () => false) {
  // What the last run of the app left may come a little later than the card.
  useComposerDraftsReady();
  const [changed, setChanged] = useState<Texts>(new Map());
  const type = (id: string, text: string) => {
    setChanged((all) => new Map(all).set(id, text));
    if (!isSecret(id)) keepTypedTexts(card, new Map(typedTexts(card)).set(id, text));
  };
  return { typed: new Map([...typedTexts(card), ...changed]), type };
}
