import { useEffect, useRef, useState } from 'react';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { session } from '@/api/session/session';
import {
  type KeptDraft,
  type KeptTake,
  keepComposerDraft,
  noteRecording,
  readComposerDraft,
  spokenDraft,
  useComposerDraftsReady,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { keptBehind } from '@/composer/drafts/keptTakes';
import { useTranslation } from '@/i18n/translation';
import { createEvent } from '@/lib/event';
import { useIsMounted } from '@/lib/useIsMounted';
import { useToast } from '@/ui/toast/ToastProvider';
import { withWords } from '@/voice/capture/takeRules';
import { dropKept, findKeptWords } from './findKeptWords';

/**
 * Emitted after each change, because the composer may have been closed and opened again while a recording was
 * turned into text.
 */
const changed = createEvent();

/**
 * Keeps what was said into a composer until it is in the text field: recordings that couldn't be turned into
 * text yet, and text that arrived after the composer was closed. Both are stored under `place` and survive
 * the end of the app.
 */
export function useKeptTake(place: string, onWords: (words: string) => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const name = spokenDraft(place);
  const owner = session.getUserId();
  // The stored drafts may be loaded after this composer has opened.
  const isReady = useComposerDraftsReady();
  const [busy, setBusy] = useState(false);
  const [, drawAgain] = useState({});
  const left = (): KeptDraft => readComposerDraft(owner, name) ?? emptyDraft();
  const change = (parts: Partial<KeptDraft>) => {
    keepComposerDraft(owner, name, { ...left(), ...parts });
    changed.emit();
  };
  const kept = { get: () => left().take ?? null, set: (take: KeptTake | null) => change({ take }) };

  const isThere = useIsMounted();
  /** If the composer is closed, stores the text for the next time and returns true. */
  const keepIfLeft = (words: string): boolean => {
    if (isThere()) return false;
    change({ text: withWords(left().text, words) });
    return true;
  };
  const takeLateWords = () => {
    const { text } = left();
    if (!text) return;
    change({ text: '' });
    onWords(text);
  };
  const retry = async () => {
    const take = kept.get();
    if (!take || busy) return;
    setBusy(true);
    const found = await findKeptWords(kept, take);
    setBusy(false);
    if (!found) return;
    const { words, problem } = found;
    if (words && !keepIfLeft(words)) newest.current.onWords(words);
    if (problem && isThere()) toast.error(t(problem));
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
    return changed.subscribe(look);
  }, [isReady]);
  useEffect(() => subscribeNetworkReconnect(() => void newest.current.retry()), []);

  return {
    keepIfLeft,
    take: kept.get(),
    busy,
    keep: (take: KeptTake) => kept.set(keptBehind(kept.get(), take)),
    noteRecording: (uri: string) => noteRecording(owner ?? '', name, uri),
    drop: () => dropKept(kept),
    retry: () => void retry(),
  };
}
