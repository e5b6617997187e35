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
import { isOtherUpdateShown, updateSheets } from '../release/updateSheets';

const LOAD_AFTER_MS = 2500;
const ATTEMPT_INTERVAL_MS = 4000;

const isInChat = (path: string) => path === '/assistant' || path.startsWith('/chat/');

const mayInterrupt = () =>
  !updateHeld() &&
  !isWhatsNewHeld() &&
  keyboard.frame() === null &&
  appState.current() === 'active' &&
  !isModalOpen() &&
  !isOtherUpdateShown('whatsNew');

export function useWhatsNew() {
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
      const response = await api.whatsNew().catch(() => null);
      if (isCurrent && response?.items?.length) setNews({ id: response.id ?? '', items: response.items });
    }, LOAD_AFTER_MS);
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
      if (wasShown.current || !mayInterrupt()) return;
      wasShown.current = true;
      updateSheets.whatsNew = true;
      setShown(true);
      void api.markWhatsNewSeen(news?.id ?? '');
    }
    attempt();
    const attempts = setInterval(attempt, ATTEMPT_INTERVAL_MS);
    return () => clearInterval(attempts);
  }, [mayShow, news]);

  return { items: news?.items ?? [], isShown, close };
}
