import { connectDeviceNotifications } from '@/auth/deviceNotifications';
import { clearAppBadge } from '@/notifications/appBadge';
import { clearAllReminderNotifications, dismissDeliveredNotifications } from '@/notifications/localReminders';
import {
  currentPushToken,
  requestNotificationPermissionAndRegisterPushToken,
  unregisterForPushToken,
} from '@/notifications/pushRegistration';

/** `auth` must not import notifications, so the two are connected here. */
export const connectAccount = () =>
  connectDeviceNotifications({
    pushToken: currentPushToken,
    registerPush: requestNotificationPermissionAndRegisterPushToken,
    unregisterPush: unregisterForPushToken,
    clearReminders: clearAllReminderNotifications,
    clearBadge: clearAppBadge,
    dismissDelivered: dismissDeliveredNotifications,
  });
