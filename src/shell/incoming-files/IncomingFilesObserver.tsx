import { usePathname } from 'expo-router';
import { useEffect } from 'react';
import { session } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { useToast } from '@/ui/toast/ToastProvider';
import {
  claimIncomingChatRoute,
  hasIncomingFiles,
  onIncomingFiles,
  setIncomingErrorReporter,
} from './arrivals';

/** What arrives here waits: the launch decision claims it, or the next page does. */
const WAITING_PAGES = ['/', '/login', '/onboarding', '/profile-setup'];

/** Other apps may have to fetch first what they share. */
const TELLS_EVERY_MS = 1000;

/** Opens what other apps hand over while this one runs. */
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
      const telling = setInterval(() => toast.info(t('chat.processingFiles')), TELLS_EVERY_MS);
      const route = await claimIncomingChatRoute().finally(() => clearInterval(telling));
      // The page may have changed while they were copied: what was claimed is opened all the same.
      if (route && session.getUserId() === readyUser) openAppSection(route);
    };
    open();
    return onIncomingFiles(open);
  }, [readyUser, path, toast, t]);

  return null;
}
