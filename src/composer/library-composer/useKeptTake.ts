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
import { whyKept } from '@/composer/drafts/whyKept';
import { getUiLanguage, useTranslation } from '@/i18n/translation';
import { createEvent } from '@/lib/event';
import { removeFile } from '@/platform/files/fileSystem';
import { useToast } from '@/ui/toast/ToastProvider';
import { mayHoldWords, transcribeTake } from '@/voice/capture/takeFiles';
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
  /** In place of the one before. */
  const keep = (take: KeptTake | null) => {
    const last = keptTake();
    keepComposerDraft(owner, name, { ...(readComposerDraft(owner, name) ?? emptyDraft()), take });
    if (last && last.uri !== take?.uri) removeFile(last.uri).catch(() => {});
    kept.emit();
  };

  const isThere = useRef(true);
  const retry = async () => {
    const take = keptTake();
    if (!take || busy) return;
    setBusy(true);
    const { text, outcome } = await transcribeTake(take.uri, getUiLanguage());
    setBusy(false);
    // Deleted, or spoken anew, in the meantime. Whoever has left the composer finds the recording there again.
    if (!isThere.current || keptTake() !== take) return;
    if (mayHoldWords(outcome)) {
      const next = { ...take, isRefused: outcome === 'refused' };
      keep(next);
      return toast.error(t(whyKept(next)));
    }
    keep(null);
    if (text) newest.current.onWords(text);
    else toast.error(t('capture.voiceNoSpeech'));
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

  /** Says whether the composer was left: then the words wait for the next visit. */
  const keepIfLeft = (words: string): boolean => {
    if (isThere.current) return false;
    const left = readComposerDraft(owner, name) ?? emptyDraft();
    keepComposerDraft(owner, name, { ...left, text: withWords(left.text, words) });
    kept.emit();
    return true;
  };

  return { keepIfLeft, take: keptTake(), busy, keep, retry: () => void retry() };
}
