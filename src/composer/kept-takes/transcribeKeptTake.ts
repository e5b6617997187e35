import type { KeptTake } from '@/composer/drafts/composerDrafts';
import {
  keptTakeHint,
  recordingUris,
  removeRecordings,
  withoutTranscribed,
} from '@/composer/drafts/keptTakes';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage, type TextKey } from '@/i18n/translation';
import type { Store } from '@/lib/store';
import { transcribeTakes } from '@/voice/capture/takeFiles';

/** The place where the recording waits: an open chat or a stored draft. */
type KeptTakeStore = Pick<Store<KeptTake | null>, 'get' | 'set'>;

export function deleteKeptTake(keptTake: KeptTakeStore) {
  const take = keptTake.get();
  keptTake.set(null);
  removeRecordings(take);
}

/** `remaining` contains the recordings that still have no text. Null if the user deleted the recording meanwhile. */
export async function transcribeKeptTake(keptTake: KeptTakeStore, take: KeptTake) {
  const result = await transcribeTakes(recordingUris(take), copyLang(getUiLanguage()));
  const current = keptTake.get();
  if (!current || !recordingUris(current).includes(take.uri)) return null;
  const remaining = withoutTranscribed(current, result);
  keptTake.set(remaining);
  const { words } = result;
  const problem: TextKey | null = remaining
    ? keptTakeHint(remaining)
    : words
      ? null
      : 'capture.voiceNoSpeech';
  return { words, remaining, problem };
}
