import { connectDeviceNotifications } from '@/auth/deviceNotifications';
import { clearAppBadge } from './notifications/appBadge';
import { clearAllReminderNotifications, dismissDeliveredNotifications } from './notifications/localReminders';
import {
  currentPushToken,
  requestNotificationPermissionAndRegisterPushToken,
  unregisterForPushToken,
} from './notifications/pushRegistration';

/** The account comes and goes with its notifications, which lie above it: they are joined here. */
export const connectAccount = () =>
  connectDeviceNotifications({
    pushToken: currentPushToken,
    registerPush: requestNotificationPermissionAndRegisterPushToken,
    unregisterPush: unregisterForPushToken,
    clearReminders: clearAllReminderNotifications,
    clearBadge: clearAppBadge,
    dismissDelivered: dismissDeliveredNotifications,
  });
