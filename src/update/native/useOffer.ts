/*
 * Looks for a newer build on mount, after a language change and when the app becomes active, and
 * keeps the last one found. `isDue` is raised here, and the caller lowers it through `setDue`.
 */
import { useEffect, useRef, useState } from 'react';
import { useLanguage } from '@/i18n/LanguageProvider';
import { appState } from '@/platform/system/appState';
import { useApkState } from './apkDownload';
import { findOffer, type Offer } from './findOffer';

const CHECK_INTERVAL_MS = 3_600_000;

/** `isDue`: the offer wasn't shown yet, or its download has finished since. */
export function useOffer() {
  const { language } = useLanguage();
  const [offer, setOffer] = useState<Offer | null>(null);
  const [isDue, setDue] = useState(false);
  const apk = useApkState();

  useEffect(() => {
    let isCurrent = true;
    let lastCheckAt = Number.NEGATIVE_INFINITY;
    async function check() {
      if (Date.now() - lastCheckAt < CHECK_INTERVAL_MS) return;
      // Set before the request, so failed checks count towards the hour too and two quick
      // activations don't ask twice.
      lastCheckAt = Date.now();
      const found = await findOffer(language).catch(() => null);
      // Finding nothing keeps the earlier offer. An answer for the previous language is dropped.
      if (!found || !isCurrent) return;
      setOffer(found);
      setDue(true);
    }
    void check();
    const unsubscribe = appState.subscribe((phase) => {
      if (phase === 'active') void check();
    });
    return () => {
      isCurrent = false;
      unsubscribe();
    };
  }, [language]);

  const isReady = apk.phase === 'ready' && apk.code === offer?.code;
  const wasReady = useRef(false);
  useEffect(() => {
    // Reacts only to the change to ready, so an offer that was put away doesn't return with every
    // render.
    if (isReady && !wasReady.current) setDue(true);
    wasReady.current = isReady;
  }, [isReady]);

  return { offer, isDue, setDue };
}
