/*
 * Implements `Notifications` with `expo-notifications` and turns the library's objects into the
 * app's own smaller types. Data passes through `dataOf`, `dataInTray` or `tapOf`, which differ in
 * what missing data becomes: an empty object for arrivals and the display rule, null for taps and
 * for tray entries that Firebase has shown. The functions that add listeners return another one
 * that removes them.
 */
import {
  AndroidImportance,
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  cancelAllScheduledNotificationsAsync,
  cancelScheduledNotificationAsync,
  clearLastNotificationResponse,
  dismissAllNotificationsAsync,
  dismissNotificationAsync,
  getAllScheduledNotificationsAsync,
  getDevicePushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  getPresentedNotificationsAsync,
  type Notification,
  type NotificationResponse,
  requestPermissionsAsync,
  SchedulableTriggerInputTypes,
  scheduleNotificationAsync,
  setBadgeCountAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
  unregisterForNotificationsAsync,
} from 'expo-notifications';
import { duringSystemDialog } from './appLeft';
import type { NotificationData, Notifications, NotificationTap } from './notificationTypes';

const dataOf = ({ request }: Notification): NotificationData => request.content.data ?? {};

/**
 * Firebase itself shows most of what arrives while the app isn't in front. Android then tells a tag, but not the data.
 */
const SHOWN_BY_FIREBASE = /^expo-notifications:\/\/foreign_notifications\?tag=/;

/**
 * Null tells `shouldDismiss` that the data is unknown. Without this check it would get Android's
 * own entries, such as `android.title`, as if they were the app's data.
 */
const dataInTray = (notification: Notification) =>
  SHOWN_BY_FIREBASE.test(notification.request.identifier) ? null : dataOf(notification);

/**
 * Unlike `dataOf`, this keeps missing data apart from empty data.
 */
const tapOf = ({ notification, actionIdentifier }: NotificationResponse): NotificationTap => ({
  id: notification.request.identifier,
  actionId: actionIdentifier,
  data: notification.request.content.data ?? null,
});

export const notifications: Notifications = {
  async permission() {
    const { granted, canAskAgain } = await getPermissionsAsync();
    // Checked first, because `canAskAgain` matters only while the permission is missing.
    if (granted) return 'granted';
    return canAskAgain ? 'askable' : 'denied';
  },
  askPermission: async () => (await duringSystemDialog(requestPermissionsAsync)).granted,
  async makeChannel({ id, name, vibration }) {
    // Android pops notifications up only from high importance on. Once a channel exists, it
    // ignores changes to importance and vibration, so different values need a new `id`.
    await setNotificationChannelAsync(id, {
      name,
      importance: AndroidImportance.HIGH,
      vibrationPattern: [...vibration],
    });
  },
  async pushToken() {
    // The library's type for the token depends on the platform, so it is checked here. An empty
    // token counts as none; a failing call rejects.
    const token: unknown = (await getDevicePushTokenAsync()).data;
    return typeof token === 'string' && token ? token : null;
  },
  dropPushToken: unregisterForNotificationsAsync,

  async scheduled() {
    const requests = await getAllScheduledNotificationsAsync();
    return requests.map(({ identifier, content }) => ({ id: identifier, data: content.data ?? {} }));
  },
  async schedule({ title, body, data, at, channelId }) {
    // The identifier that the library makes up isn't returned; `scheduled` is where to find it for
    // `cancel`.
    await scheduleNotificationAsync({
      content: { title, body, data: { ...data }, sound: true },
      trigger: { type: SchedulableTriggerInputTypes.DATE, date: at, channelId },
    });
  },
  cancel: cancelScheduledNotificationAsync,
  cancelAll: cancelAllScheduledNotificationsAsync,

  async setBadge(count) {
    await setBadgeCountAsync(count);
  },
  async dismissDelivered(shouldDismiss) {
    // Without a callback the whole tray is emptied at once, and no entry is looked at.
    if (!shouldDismiss) return dismissAllNotificationsAsync();
    const shown = await getPresentedNotificationsAsync();
    const toDismiss = shown.filter((notification) => shouldDismiss(dataInTray(notification)));
    // The dismissals run side by side. If one fails, the call rejects, although the others have
    // already started.
    await Promise.all(toDismiss.map(({ request }) => dismissNotificationAsync(request.identifier)));
  },

  setDisplayRule(shouldShow) {
    // The library keeps a single handler, so a later rule replaces the earlier one.
    setNotificationHandler({
      async handleNotification(notification) {
        // One answer decides everything: a notification that isn't shown also makes no sound and
        // leaves the badge alone.
        const shown = shouldShow(dataOf(notification));
        return {
          shouldShowBanner: shown,
          shouldShowList: shown,
          shouldPlaySound: shown,
          shouldSetBadge: shown,
        };
      },
    });
  },
  onArrival(listener) {
    const subscription = addNotificationReceivedListener((notification) => listener(dataOf(notification)));
    return () => subscription.remove();
  },
  lastTap() {
    const response = getLastNotificationResponse();
    // Null passes through when there was no tap. Reading doesn't clear the response, so the same
    // tap comes again until `forgetLastTap` is called.
    return response && tapOf(response);
  },
  forgetLastTap: clearLastNotificationResponse,
  onTap(listener) {
    const subscription = addNotificationResponseReceivedListener((response) => listener(tapOf(response)));
    return () => subscription.remove();
  },
};
