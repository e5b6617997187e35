import { useState } from 'react';
import type { BrowserLoginField, BrowserLoginRequest } from '@/api/records/browserRequest';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { isChoice } from './browserRequests';
import { keepTypedText, useKeptTexts } from './typedTexts';

/** Pages number their fields: on the next step, the first one asks for something else. */
const keyOf = ({ id, label }: BrowserLoginField) => `${id}\n${label ?? ''}`;

const canHold = (field: BrowserLoginField, text: string) =>
  !isChoice(field) || field.options?.some(({ value }) => value === text);

/**
 * What is typed into a request. But for secrets, it outlives a card that scrolls far out of view, a request that
 * expires, and an app that the system ends while its user looks something up elsewhere.
 */
export function useTypedTexts(
  card: BrowserLoginRequest,
  isSecret: (field: BrowserLoginField) => boolean = () => false,
) {
  // What the last run of the app left may come a little later than the card.
  useComposerDraftsReady();
  const kept = useKeptTexts(card);
  const [secrets, setSecrets] = useState<ReadonlyMap<string, string>>(new Map());
  // Only a chat tells when a request is over.
  const isKept = (field: BrowserLoginField) => Boolean(card.conversation_id) && !isSecret(field);
  return {
    /** Undefined where nothing was changed. */
    typedIn(field: BrowserLoginField): string | undefined {
      const text = (isKept(field) ? kept : secrets).get(keyOf(field));
      return text !== undefined && canHold(field, text) ? text : undefined;
    },
    type(field: BrowserLoginField, text: string) {
      if (isKept(field)) keepTypedText(card, keyOf(field), text === (field.value ?? '') ? null : text);
      else setSecrets((all) => new Map(all).set(keyOf(field), text));
    },
    forgetSecrets: () => setSecrets(new Map()),
  };
}
