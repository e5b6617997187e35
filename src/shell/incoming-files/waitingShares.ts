import type { PickedFile } from '@/composer/attachments/pickedFile';
import {
  draftedConversations,
  forgetComposerDraft,
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';

/** Whoever isn't signed in yet has no drafts of their own. */
const NOBODY = 'nobody';
/** As long as Android itself remembers what was open. */
const VALID_MS = 1_800_000;

let arrivals = 0;

/** Until a chat takes it: who has to sign in first may look for a code, and the system ends the app meanwhile. */
export function keepWaiting(files: readonly PickedFile[], texts: readonly string[]) {
  arrivals += 1;
  const text = texts.join('\n');
  keepComposerDraft(NOBODY, `${Date.now()}.${arrivals}`, { ...emptyDraft(), text, files });
}

/** All that waits, in its order. Given once. */
export async function takeWaiting(): Promise<{ files: readonly PickedFile[]; text: string }> {
  await restoreComposerDrafts();
  const names = [...draftedConversations(NOBODY)].sort((a, b) => Number.parseFloat(a) - Number.parseFloat(b));
  const waiting = names.flatMap((name) => {
    const isValid = Date.now() - Number.parseFloat(name) < VALID_MS;
    const draft = isValid && readComposerDraft(NOBODY, name);
    forgetComposerDraft(NOBODY, name);
    return draft || [];
  });
  return {
    files: waiting.flatMap(({ files }) => files),
    text: waiting.flatMap(({ text }) => text || []).join('\n'),
  };
}
