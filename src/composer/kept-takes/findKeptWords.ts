import type { KeptTake } from '@/composer/drafts/composerDrafts';
import { recordingsOf, removeRecordings, stillKept, whyKept } from '@/composer/drafts/keptTakes';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage, type TextKey } from '@/i18n/translation';
import type { Store } from '@/lib/store';
import { wordsOfTakes } from '@/voice/capture/takeFiles';

type Kept = Pick<Store<KeptTake | null>, 'get' | 'set'>;

export function dropKept(kept: Kept) {
  const take = kept.get();
  kept.set(null);
  removeRecordings(take);
}

export async function findKeptWords(kept: Kept, take: KeptTake) {
  const found = await wordsOfTakes(recordingsOf(take), copyLang(getUiLanguage()));
  const now = kept.get();
  if (!now || !recordingsOf(now).includes(take.uri)) return null;
  const rest = stillKept(now, found);
  kept.set(rest);
  const { words } = found;
  const problem: TextKey | null = rest ? whyKept(rest) : words ? null : 'capture.voiceNoSpeech';
  return { words, rest, problem };
}
