/*
 * Turns taps on notifications into navigation for the signed-in user. A tap arrives either live or
 * as the last one the system remembers, and both ways lead through the same checks of owner,
 * launch claim and repeats before a page opens. Handled ids are kept outside the component, so
 * they survive a new mount, while the taps still being opened belong to one run of the effect.
 * Notifications that merely arrive refresh the list of threads.
 */
import { useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';
import { ApiError } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { queryClient } from '@/cache/queryClient';
import { useTranslation } from '@/i18n/translation';
import { closeDrawer } from '@/navigation/drawer/drawerState';
import { returnToConversation } from '@/navigation/returnToConversation';
import { notifications } from '@/platform/system/notifications';
import type { NotificationTap } from '@/platform/system/notificationTypes';
import { useToast } from '@/ui/notices/useToast';
import { isClaimedLaunchPush } from './launchPush';
import { readNotificationData } from './notificationData';
import { pushResponseId } from './notificationRules';
import { openTappedNotification, type ReturnTo } from './openTappedNotification';

const MAX_HANDLED_TAPS = 100;
/** HTTP statuses after which opening the same notification again would be pointless. */
const FINAL_REFUSALS = [401, 403, 404];

/** Handled taps. Android reports the last tap again when this observer is mounted anew. */
const handledTapIds = new Set<string>();

function markHandled(id: string) {
  handledTapIds.add(id);
  // A set iterates in the order of insertion, so the first id is the oldest. Adding the 101st id
  // removes the first one.
  const [oldest] = handledTapIds;
  if (handledTapIds.size > MAX_HANDLED_TAPS && oldest) handledTapIds.delete(oldest);
  notifications.forgetLastTap();
}

/** Opens the page of a notification that the user taps. */
export function NotificationObserver() {
  const { t } = useTranslation();
  const { user, initializing } = useAuth();
  const toast = useToast();
  const navigation = useNavigationContainerRef();
  // Stays undefined until the account is known. The effect then runs and still finds an earlier
  // tap through `lastTap`.
  const userId = initializing ? undefined : user?.id;

  useEffect(() => {
    if (!userId) return;
    let ended = false;
    const tapsBeingOpened = new Set<string>();
    // Turns false after cleanup or a change of account. It is checked again after the wait below,
    // so that a late result neither marks the tap nor shows an error.
    const isCurrent = () => !ended && session.getUserId() === userId;
    const returnTo: ReturnTo = (conversation) =>
      returnToConversation(conversation, navigation.getRootState());

    const openTap = async (tap: NotificationTap) => {
      if (!isCurrent() || !tap.data) return;
      const { ownerId } = readNotificationData(tap.data);
      if (ownerId && ownerId !== userId) return notifications.forgetLastTap();
      const id = pushResponseId(tap);
      if (isClaimedLaunchPush(id)) return markHandled(id);
      // The same tap can come from both `lastTap` and `onTap`. The second set covers the time
      // until the first opening has finished.
      if (handledTapIds.has(id) || tapsBeingOpened.has(id)) return;

      tapsBeingOpened.add(id);
      closeDrawer();
      try {
        await openTappedNotification(tap, userId, isCurrent, returnTo);
        if (isCurrent()) markHandled(id);
      } catch (error) {
        if (!isCurrent()) return;
        // After a 404 another tap with this id does nothing, whereas after a 503 it tries again.
        // The error shows in both cases.
        if (error instanceof ApiError && FINAL_REFUSALS.includes(error.status)) markHandled(id);
        toast.error(t('common.loadFailed'));
      } finally {
        tapsBeingOpened.delete(id);
      }
    };

    // Runs after the launch screen, which first claims the tap that opened the app.
    queueMicrotask(() => {
      const last = notifications.lastTap();
      if (last) openTap(last);
    });
    const unsubscribeTaps = notifications.onTap(openTap);
    const unsubscribeArrivals = notifications.onArrival((data) => {
      const { ownerId } = readNotificationData(data);
      // A notification without an owner counts as meant for the current user.
      if (isCurrent() && (!ownerId || ownerId === userId))
        queryClient.invalidateQueries({ queryKey: ['threads'] });
    });
    return () => {
      ended = true;
      unsubscribeTaps();
      unsubscribeArrivals();
    };
  }, [userId, toast, t, navigation]);

  return null;
}
