import type { KeptTake } from '@/composer/drafts/composerDrafts';
import { recordingsOf, removeRecordings, stillKept, whyKept } from '@/composer/drafts/keptTakes';
import { getUiLanguage, type TextKey } from '@/i18n/translation';
import type { Store } from '@/lib/store';
import { wordsOfTakes } from '@/voice/capture/takeFiles';

/** Where a composer keeps the recordings that wait for their words. */
type Kept = Pick<Store<KeptTake | null>, 'get' | 'set'>;

/** The user wants them no longer. */
export function dropKept(kept: Kept) {
  const take = kept.get();
  kept.set(null);
  removeRecordings(take);
}

/** Looks for the words once more. `problem` names the text for what still waits, or holds none. */
export async function findKeptWords(kept: Kept, take: KeptTake) {
  const found = await wordsOfTakes(recordingsOf(take), getUiLanguage());
  const now = kept.get();
  // Deleted in the meantime: another one may wait by now.
  if (!now || !recordingsOf(now).includes(take.uri)) return null;
  const rest = stillKept(now, found);
  kept.set(rest);
  const { words } = found;
  const problem: TextKey | null = rest ? whyKept(rest) : words ? null : 'capture.voiceNoSpeech';
  return { words, rest, problem };
}
