import { useEffect, useRef, useState } from 'react';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { session } from '@/api/session/session';
import {
  type KeptTake,
  keepComposerDraft,
  readComposerDraft,
  useComposerDraftsReady,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { keptBehind, recordingsOf, removeRecordings, stillKept, whyKept } from '@/composer/drafts/keptTakes';
import { getUiLanguage, useTranslation } from '@/i18n/translation';
import { createEvent } from '@/lib/event';
import { useToast } from '@/ui/toast/ToastProvider';
import { wordsOfTakes } from '@/voice/capture/takeFiles';
import { withWords } from '@/voice/capture/takeRules';

/** Something was kept, maybe for a composer that was left and is there again. */
const kept = createEvent();

/**
 * What was said into a composer and stands nowhere else: a recording that waits for another try to find its words, and
 * words that were found after the composer was left. `place` names it; there it waits, also when the app ends.
 */
export function useKeptTake(place: string, onWords: (words: string) => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const name = `${place}:take`;
  const owner = session.getUserId();
  // What the last run of the app left may come a little later than the composer.
  const isReady = useComposerDraftsReady();
  const [busy, setBusy] = useState(false);
  const [, drawAgain] = useState({});
  const keptTake = () => readComposerDraft(owner, name)?.take ?? null;
  const put = (take: KeptTake | null) => {
    keepComposerDraft(owner, name, { ...(readComposerDraft(owner, name) ?? emptyDraft()), take });
    kept.emit();
  };
  const drop = () => {
    const take = keptTake();
    put(null);
    removeRecordings(take);
  };

  const isThere = useRef(true);
  /** Whoever has left the composer finds the words on the next visit. */
  const keepIfLeft = (words: string): boolean => {
    if (isThere.current) return false;
    const left = readComposerDraft(owner, name) ?? emptyDraft();
    keepComposerDraft(owner, name, { ...left, text: withWords(left.text, words) });
    kept.emit();
    return true;
  };
  const retry = async () => {
    const take = keptTake();
    if (!take || busy) return;
    setBusy(true);
    const found = await wordsOfTakes(recordingsOf(take), getUiLanguage());
    const { words } = found;
    setBusy(false);
    const now = keptTake();
    // Deleted in the meantime: another one may wait by now.
    if (!now || !recordingsOf(now).includes(take.uri)) return;
    const rest = stillKept(now, found);
    put(rest);
    if (words && !keepIfLeft(words)) newest.current.onWords(words);
    if (!isThere.current) return;
    if (rest) toast.error(t(whyKept(rest)));
    else if (!words) toast.error(t('capture.voiceNoSpeech'));
  };
  const takeLateWords = () => {
    const left = readComposerDraft(owner, name);
    if (!left?.text) return;
    keepComposerDraft(owner, name, { ...left, text: '' });
    onWords(left.text);
  };
  const newest = useRef({ retry, onWords, takeLateWords });
  newest.current = { retry, onWords, takeLateWords };
  useEffect(() => {
    if (!isReady) return;
    const look = () => {
      newest.current.takeLateWords();
      drawAgain({});
    };
    look();
    return kept.subscribe(look);
  }, [isReady]);
  useEffect(() => {
    isThere.current = true;
    const stop = subscribeNetworkReconnect(() => void newest.current.retry());
    return () => {
      isThere.current = false;
      stop();
    };
  }, []);

  return {
    keepIfLeft,
    take: keptTake(),
    busy,
    keep: (take: KeptTake) => put(keptBehind(keptTake(), take)),
    drop,
    retry: () => void retry(),
  };
}
