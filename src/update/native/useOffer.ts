import { useEffect, useRef, useState } from 'react';
import { useLanguage } from '@/i18n/LanguageProvider';
import { appState } from '@/platform/system/appState';
import { useApkState } from './apkDownload';
import { findOffer, type Offer } from './findOffer';

const LOOKS_APART_MS = 3_600_000;

export function useOffer() {
  const { language } = useLanguage();
  const [offer, setOffer] = useState<Offer | null>(null);
  const [isWanted, setWanted] = useState(false);
  const apk = useApkState();

  useEffect(() => {
    let isCurrent = true;
    let lookedAt = Number.NEGATIVE_INFINITY;
    async function look() {
      if (Date.now() - lookedAt < LOOKS_APART_MS) return;
      lookedAt = Date.now();
      const found = await findOffer(language).catch(() => null);
      if (!found || !isCurrent) return;
      setOffer(found);
      setWanted(true);
    }
    void look();
    const stop = appState.subscribe((phase) => {
      if (phase === 'active') void look();
    });
    return () => {
      isCurrent = false;
      stop();
    };
  }, [language]);

  const isReady = apk.phase === 'ready' && apk.code === offer?.code;
  const wasReady = useRef(false);
  useEffect(() => {
    if (isReady && !wasReady.current) setWanted(true);
    wasReady.current = isReady;
  }, [isReady]);

  return { offer, isWanted, setWanted };
}
