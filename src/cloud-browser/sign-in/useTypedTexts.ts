import { useState } from 'react';
import type { BrowserLoginField, BrowserLoginRequest } from '@/api/records/browserRequest';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { isChoice } from './browserRequests';
import { keepTypedText, useKeptTexts } from './typedTexts';

/**
 * Pages number their fields, so the same id may mean another field on the next step. The label tells them
 * apart.
 */
const keyOf = ({ id, label }: BrowserLoginField) => `${id}\n${label ?? ''}`;

const canHold = (field: BrowserLoginField, text: string) =>
  !isChoice(field) || field.options?.some(({ value }) => value === text);

/**
 * Texts typed into a request. Except for secrets, they survive when the card unmounts, the request expires or
 * Android ends the app.
 */
export function useTypedTexts(
  card: BrowserLoginRequest,
  isSecret: (field: BrowserLoginField) => boolean = () => false,
) {
  // Texts from the last session may load after the card.
  useComposerDraftsReady();
  const kept = useKeptTexts(card);
  const [secrets, setSecrets] = useState<ReadonlyMap<string, string>>(new Map());
  // Without a chat, nothing would report the end of the request and delete the texts.
  const isKept = (field: BrowserLoginField) => Boolean(card.conversation_id) && !isSecret(field);
  return {
    /** Undefined if the user hasn't changed the field. */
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
