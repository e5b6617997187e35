import { usePathname } from 'expo-router';
import { useEffect } from 'react';
import { session } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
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

/** Opens what other apps hand over while this one runs. */
export function IncomingFilesObserver() {
  const { user, initializing } = useAuth();
  const toast = useToast();
  const path = usePathname();
  const readyUser = !initializing && user && user.profile_completed !== false ? user.id : null;

  useEffect(() => setIncomingErrorReporter(toast.errorAsWritten), [toast]);

  useEffect(() => {
    if (!readyUser || WAITING_PAGES.includes(path)) return;
    const open = async () => {
      if (!hasIncomingFiles()) return;
      const route = await claimIncomingChatRoute();
      // The page may have changed while they were copied: what was claimed is opened all the same.
      if (route && session.getUserId() === readyUser) openAppSection(route);
    };
    open();
    return onIncomingFiles(open);
  }, [readyUser, path]);

  return null;
}
