import { type RefObject, useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { LAST_WORDS, SAID_WITHIN_MS } from '@/platform/pages/keptStorage';
import type { LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { waitForLeaving } from '@/platform/pages/storedByPages';
import type { LastWords } from '../viewerStack';
import { HEARS_END } from './htmlPreviewPage';

/** A page that is stuck hears nothing any more, and holds nobody up for long. */
const HEARS_WITHIN_MS = 2000;

/**
 * Phones take a page away at once, and nobody would hear what it stores as it goes: so it is told before, and says when
 * that was all.
 */
export function useLastWordsOnPhone(
  view: RefObject<LockedWebViewHandle | null>,
  storageName: string,
  lastWords: LastWords,
) {
  const [leaving] = useState(() => createLeaving(storageName));
  useEffect(() => {
    if (Platform.OS === 'web') return;
    lastWords.say = () => leaving.begin(view.current);
    return () => {
      lastWords.say = undefined;
    };
  }, [leaving, view, lastWords]);
  return leaving;
}

function createLeaving(storageName: string) {
  let said: Promise<void> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let end = () => {};
  const endWithin = (ms: number) => {
    clearTimeout(timer);
    timer = setTimeout(end, ms);
  };
  const ask = (page: LockedWebViewHandle) => {
    const words = new Promise<void>((resolve) => {
      end = () => {
        clearTimeout(timer);
        resolve();
      };
    });
    endWithin(HEARS_WITHIN_MS);
    page.tellInside(LAST_WORDS);
    waitForLeaving(storageName, words);
    return words;
  };
  return {
    /** Whoever taps Back again doesn't ask again. */
    async begin(page: LockedWebViewHandle | null) {
      if (page) said ??= ask(page);
      await said;
    },
    hear(text: string) {
      if (text === HEARS_END) endWithin(SAID_WITHIN_MS);
      if (text === LAST_WORDS) end();
    },
    /** The page is gone. */
    end: () => end(),
  };
}
