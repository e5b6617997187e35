import { useState } from 'react';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';

type Texts = ReadonlyMap<string, string>;

/** Lives as long as the request is open, and only in memory. */
const keptTexts = new WeakMap<BrowserLoginRequest, Texts>();

/** What is typed into a request, by field. It outlives a card that scrolls far out of view, but for secrets. */
export function useTypedTexts(card: BrowserLoginRequest, isSecret: (id: string) => boolean = () => false) {
  const [typed, setTyped] = useState<Texts>(() => keptTexts.get(card) ?? new Map());
  const type = (id: string, text: string) => {
    setTyped((all) => new Map(all).set(id, text));
    if (!isSecret(id)) keptTexts.set(card, new Map(keptTexts.get(card)).set(id, text));
  };
  return { typed, type };
}
