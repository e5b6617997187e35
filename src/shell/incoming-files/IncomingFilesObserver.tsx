import { usePathname } from 'expo-router';
import { useEffect } from 'react';
import { session } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { useToast } from '@/ui/notices/useToast';
import {
  claimIncomingChatRoute,
  hasIncomingFiles,
  onIncomingFiles,
  setIncomingErrorReporter,
} from './arrivals';

/** On these pages, shared files wait until the launch screen or the next page claims them. */
const WAITING_PAGES = ['/', '/login', '/onboarding', '/profile-setup'];

/** Interval of the "processing" notice: other apps may have to download a file before sharing it. */
const NOTICE_INTERVAL_MS = 1000;

export function IncomingFilesObserver() {
  const { user, initializing } = useAuth();
  const toast = useToast();
  const { t } = useTranslation();
  const path = usePathname();
  const readyUser = !initializing && user && user.profile_completed !== false ? user.id : null;

  useEffect(() => setIncomingErrorReporter(toast.errorAsWritten), [toast]);

  useEffect(() => {
    if (!readyUser || WAITING_PAGES.includes(path)) return;
    const open = async () => {
      if (!hasIncomingFiles()) return;
      const noticeTimer = setInterval(() => toast.info(t('chat.processingFiles')), NOTICE_INTERVAL_MS);
      const route = await claimIncomingChatRoute().finally(() => clearInterval(noticeTimer));
      // Claimed files are opened even if the page has changed meanwhile: nothing could claim them again.
      if (route && session.getUserId() === readyUser) openAppSection(route);
    };
    open();
    return onIncomingFiles(open);
  }, [readyUser, path, toast, t]);

  return null;
}
