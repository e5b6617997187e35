import { notifications } from '@/platform/system/notifications';
import { pushResponseId, pushRoute } from './notificationRules';

let claimedTapId: string | null = null;

/**
 * If a tap on a notification has started the app, the launch screen opens its route as the first page, and
 * `NotificationObserver` ignores the tap.
 */
export function claimLaunchPush(userId: string): string | null {
  const tap = notifications.lastTap();
  const route = tap && pushRoute(tap.data, userId);
  if (!tap || !route) return null;
  claimedTapId = pushResponseId(tap);
  notifications.forgetLastTap();
  return route;
}

export const isClaimedLaunchPush = (responseId: string) => responseId === claimedTapId;
