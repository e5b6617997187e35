import { useState } from 'react';
import type { BrowserLoginField, BrowserLoginRequest } from '@/api/records/browserRequest';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { isChoice } from './browserRequests';
import { keepTypedText, useKeptTexts } from './typedTexts';

/**
 * Web pages number their fields, so the next step may use the same id for another field. The label tells the
 * two apart.
 */
const keyOf = ({ id, label }: BrowserLoginField) => `${id}\n${label ?? ''}`;

const isPossibleText = (field: BrowserLoginField, text: string) =>
  !isChoice(field) || field.options?.some(({ value }) => value === text);

/**
 * Keeps the texts typed into a request's form. Except for secrets, they survive when the form unmounts, the
 * request expires or Android ends the app.
 */
export function useTypedTexts(
  request: BrowserLoginRequest,
  isSecret: (field: BrowserLoginField) => boolean = () => false,
) {
  // Draws the form again once stored texts from the last session have loaded.
  useComposerDraftsReady();
  const storedTexts = useKeptTexts(request);
  const [secrets, setSecrets] = useState<ReadonlyMap<string, string>>(new Map());
  // The end of a request without a chat is never reported, so its stored texts would never be deleted.
  const isStored = (field: BrowserLoginField) => Boolean(request.conversation_id) && !isSecret(field);
  return {
    /** Undefined if the user hasn't typed into the field. */
    typedText(field: BrowserLoginField): string | undefined {
      const text = (isStored(field) ? storedTexts : secrets).get(keyOf(field));
      return text !== undefined && isPossibleText(field, text) ? text : undefined;
    },
    setTypedText(field: BrowserLoginField, text: string) {
      if (isStored(field)) keepTypedText(request, keyOf(field), text === (field.value ?? '') ? null : text);
      else setSecrets((all) => new Map(all).set(keyOf(field), text));
    },
    forgetSecrets: () => setSecrets(new Map()),
  };
}
