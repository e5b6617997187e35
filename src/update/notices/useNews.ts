import { usePathname } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { WhatsNewItem } from '@/api/endpoints/devices/appReleases';
import { useUiLanguage } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { appState } from '@/platform/system/appState';
import { isModalOpen } from '@/ui/layout/openModals';
import { updateHeld } from '../calm/holds';
import { isWhatsNewHeld } from '../calm/whatsNewHolds';
import { othersShown, updateSheets } from '../release/updateSheets';

const ASK_AFTER_MS = 2500;
const TRY_EVERY_MS = 4000;

const isInChat = (path: string) => path === '/assistant' || path.startsWith('/chat/');

const nobodyIsBusy = () =>
  !updateHeld() &&
  !isWhatsNewHeld() &&
  keyboard.frame() === null &&
  appState.current() === 'active' &&
  !isModalOpen() &&
  !othersShown('whatsNew');

export function useNews() {
  const language = useUiLanguage();
  const path = usePathname();
  const [news, setNews] = useState<{ id: string; items: readonly WhatsNewItem[] }>();
  const [isShown, setShown] = useState(false);
  const wasShown = useRef(false);

  const close = useCallback(() => {
    updateSheets.whatsNew = false;
    setShown(false);
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the server answers in the language of the app
  useEffect(() => {
    let isCurrent = true;
    setNews(undefined);
    const timer = setTimeout(async () => {
      const answer = await api.whatsNew().catch(() => null);
      if (isCurrent && answer?.items?.length) setNews({ id: answer.id ?? '', items: answer.items });
    }, ASK_AFTER_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
      close();
    };
  }, [language, close]);

  const mayShow = news !== undefined && isInChat(path);
  useEffect(() => {
    if (!mayShow || wasShown.current) return;
    function attempt() {
      if (wasShown.current || !nobodyIsBusy()) return;
      wasShown.current = true;
      updateSheets.whatsNew = true;
      setShown(true);
      void api.markWhatsNewSeen(news?.id ?? '');
    }
    attempt();
    const attempts = setInterval(attempt, TRY_EVERY_MS);
    return () => clearInterval(attempts);
  }, [mayShow, news]);

  return { items: news?.items ?? [], isShown, close };
}
