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
import { removeFile } from '@/platform/files/fileSystem';
import { useToast } from '@/ui/toast/ToastProvider';
import { mayHoldWords, transcribeTake } from '@/voice/capture/takeFiles';

/**
 * A recording whose words could not be found. It waits for another try, also when its composer is left or the app
 * ends. `place` names the composer.
 */
export function useKeptTake(place: string, onWords: (words: string) => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const name = `${place}:take`;
  const owner = session.getUserId();
  // What the last run of the app left may come a little later than the composer.
  useComposerDraftsReady();
  const [busy, setBusy] = useState(false);
  const [, drawAgain] = useState({});
  const kept = () => readComposerDraft(owner, name)?.take ?? null;
  /** In place of the one before. */
  const keep = (take: KeptTake | null) => {
    const last = kept();
    keepComposerDraft(owner, name, { ...emptyDraft(), take });
    if (last && last.uri !== take?.uri) removeFile(last.uri).catch(() => {});
    drawAgain({});
  };

  const isThere = useRef(true);
  const retry = async () => {
    const take = kept();
    if (!take || busy) return;
    setBusy(true);
    const { text, outcome } = await transcribeTake(take.uri, getUiLanguage());
    setBusy(false);
    // Deleted, or spoken anew, in the meantime. Whoever has left the composer finds the recording there again.
    if (!isThere.current || kept() !== take) return;
    if (mayHoldWords(outcome)) {
      const next = { ...take, isRefused: outcome === 'refused' };
      keep(next);
      return toast.error(t(whyKept(next)));
    }
    keep(null);
    if (text) newest.current.onWords(text);
    else toast.error(t('capture.voiceNoSpeech'));
  };
  const newest = useRef({ retry, onWords });
  newest.current = { retry, onWords };
  useEffect(() => {
    isThere.current = true;
    const stop = subscribeNetworkReconnect(() => void newest.current.retry());
    return () => {
      isThere.current = false;
      stop();
    };
  }, []);

  return { take: kept(), busy, keep, retry: () => void retry() };
}
