import { useEffect, useRef, useState } from 'react';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { session } from '@/api/session/session';
import {
  type ComposerDraft,
  type KeptTake,
  keepComposerDraft,
  noteRecording,
  readComposerDraft,
  speechDraftName,
  useComposerDraftsReady,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { withEarlierTake } from '@/composer/drafts/keptTakes';
import { useTranslation } from '@/i18n/translation';
import { createEvent } from '@/lib/event';
import { useIsMounted } from '@/lib/useIsMounted';
import { useToast } from '@/ui/notices/useToast';
import { appendWords } from '@/voice/capture/takeRules';
import { deleteKeptTake, transcribeKeptTake } from './transcribeKeptTake';

/**
 * Emitted after each change, because the composer may have been closed and opened again while a recording was
 * turned into text.
 */
const draftChanged = createEvent();

/**
 * Keeps what was said into a composer until it is in the text field: recordings that couldn't be turned into
 * text yet, and text that arrived after the composer was closed. Both are stored under `composerId` and survive
 * the end of the app.
 */
export function useKeptTake(composerId: string, onWords: (words: string) => void) {
  const { t } = useTranslation();
  const toast = useToast();
  const draftName = speechDraftName(composerId);
  const owner = session.getUserId();
  // The stored drafts may be loaded after this composer has opened.
  const isReady = useComposerDraftsReady();
  const [busy, setBusy] = useState(false);
  const [, redraw] = useState({});
  const storedDraft = (): ComposerDraft => readComposerDraft(owner, draftName) ?? emptyDraft();
  const changeStoredDraft = (parts: Partial<ComposerDraft>) => {
    keepComposerDraft(owner, draftName, { ...storedDraft(), ...parts });
    draftChanged.emit();
  };
  const keptTake = {
    get: () => storedDraft().take ?? null,
    set: (take: KeptTake | null) => changeStoredDraft({ take }),
  };

  const isMounted = useIsMounted();
  /** If the composer is closed, stores the text for the next time and returns true. */
  const keepIfClosed = (words: string): boolean => {
    if (isMounted()) return false;
    changeStoredDraft({ text: appendWords(storedDraft().text, words) });
    return true;
  };
  /** Inserts text that arrived while the composer was closed. */
  const insertLateWords = () => {
    const { text } = storedDraft();
    if (!text) return;
    changeStoredDraft({ text: '' });
    onWords(text);
  };
  const retry = async () => {
    const take = keptTake.get();
    if (!take || busy) return;
    setBusy(true);
    const result = await transcribeKeptTake(keptTake, take);
    setBusy(false);
    if (!result) return;
    const { words, problem } = result;
    if (words && !keepIfClosed(words)) latest.current.onWords(words);
    if (problem && isMounted()) toast.error(t(problem));
  };
  const latest = useRef({ retry, onWords, insertLateWords });
  latest.current = { retry, onWords, insertLateWords };
  useEffect(() => {
    if (!isReady) return;
    const refresh = () => {
      latest.current.insertLateWords();
      redraw({});
    };
    refresh();
    return draftChanged.subscribe(refresh);
  }, [isReady]);
  useEffect(() => subscribeNetworkReconnect(() => void latest.current.retry()), []);

  return {
    keepIfClosed,
    take: keptTake.get(),
    busy,
    add: (take: KeptTake) => keptTake.set(withEarlierTake(keptTake.get(), take)),
    noteRecording: (uri: string) => noteRecording(owner ?? '', draftName, uri),
    remove: () => deleteKeptTake(keptTake),
    retry: () => void retry(),
  };
}
