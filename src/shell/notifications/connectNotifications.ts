/*
 * Wires up notifications at the start of the app: it sets the rule for displaying them, then hands
 * the account code the functions for push registration and for clearing reminders, badge and
 * delivered notifications. These are just passed on here, and run when that code calls them.
 */
import { connectDeviceNotices } from '@/auth/deviceNotices';
import { notifications } from '@/platform/notifications';
import { clearAppBadge } from './appBadge';
import { clearAllReminderNotifications, dismissDeliveredNotifications } from './localReminders';
import { handleNotification } from './notificationRules';
import {
  currentPushToken,
  requestNotificationPermissionAndRegisterPushToken,
  resetPushRegistrationState,
  unregisterForPushToken,
} from './pushRegistration';

/** Joins the device's notifications to the account, before the first screen. */
export function connectNotifications() {
  notifications.setDisplayRule(handleNotification);
  connectDeviceNotices({
    pushToken: currentPushToken,
    registerPush: requestNotificationPermissionAndRegisterPushToken,
    unregisterPush: unregisterForPushToken,
    forgetPush: resetPushRegistrationState,
    clearReminders: clearAllReminderNotifications,
    clearBadge: clearAppBadge,
    dismissDelivered: dismissDeliveredNotifications,
  });
}
