import {
  draftNamesOf,
  forgetComposerDraft,
  keepComposerDraft,
  readComposerDraft,
  restoreComposerDrafts,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import type { PickedFile } from '@/files/pickedFile';

/** Shares are stored as drafts without an owner, because nobody may be signed in yet. */
const NOBODY = 'nobody';
/** Android itself remembers open pages for about this long. */
const VALID_MS = 1_800_000;

let shareCount = 0;

/** Stored, because Android may end the app while the user looks for a sign-in code in another app. */
export function storeShares(files: readonly PickedFile[], texts: readonly string[]) {
  shareCount += 1;
  const text = texts.join('\n');
  // The draft's name, such as "1767225600000.1", contains the time and keeps the order.
  keepComposerDraft(NOBODY, `${Date.now()}.${shareCount}`, { ...emptyDraft(), text, files });
}

export async function takeStoredShares(): Promise<{ files: readonly PickedFile[]; text: string }> {
  await restoreComposerDrafts();
  const names = [...draftNamesOf(NOBODY)].sort((a, b) => Number.parseFloat(a) - Number.parseFloat(b));
  const drafts = names.flatMap((name) => {
    const isValid = Date.now() - Number.parseFloat(name) < VALID_MS;
    const draft = isValid && readComposerDraft(NOBODY, name);
    forgetComposerDraft(NOBODY, name);
    return draft || [];
  });
  return {
    files: drafts.flatMap(({ files }) => files),
    text: drafts.flatMap(({ text }) => text || []).join('\n'),
  };
}
