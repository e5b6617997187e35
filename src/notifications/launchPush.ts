import { notifications } from '@/platform/system/notifications';
import { pushResponseId, pushRoute } from './notificationRules';

let claimed: string | null = null;

export function claimLaunchPush(userId: string): string | null {
  const tap = notifications.lastTap();
  const route = tap && pushRoute(tap.data, userId);
  if (!tap || !route) return null;
  claimed = pushResponseId(tap);
  notifications.forgetLastTap();
  return route;
}

export const isClaimedLaunchPush = (responseId: string) => responseId === claimed;
