/*
 * Plays the system's notification service in memory. What the app does through `notifications`
 * ends up in `notificationCentre`, where tests read it or prepare answers. Arrivals and taps go
 * the other way: a test calls `receiveNotification` or `tapNotification`, which emit to the app's
 * listeners.
 */
import { createEvent } from '@/lib/event';
import type {
  NotificationData,
  NotificationPermission,
  NotificationPlan,
  Notifications,
  NotificationTap,
} from '@/platform/system/notificationTypes';

type Centre = {
  permission: NotificationPermission;
  /** The user's answer to the system's question. */
  answer: NotificationPermission;
  timesAsked: number;
  channels: string[];
  pushToken: string | null;
  /** Fetching the push token fails. */
  isOffline: boolean;
  scheduled: Map<string, NotificationPlan>;
  badge: number;
  delivered: (NotificationData | null)[];
  lastTap: NotificationTap | null;
};

/**
 * A function, so that each reset gets a new map and new arrays rather than ones already filled.
 */
const freshState = (): Centre => ({
  permission: 'granted',
  answer: 'granted',
  timesAsked: 0,
  channels: [],
  pushToken: 'push-token',
  isOffline: false,
  scheduled: new Map(),
  badge: 0,
  delivered: [],
  lastTap: null,
});

export const notificationCentre = freshState();
/**
 * Keeps the object's identity, as `notifications` reads from it. The display rule, the id counter
 * and the listeners aren't reset.
 */
export const resetNotificationCentre = () => Object.assign(notificationCentre, freshState());

let shows = (_: NotificationData) => true;
let lastId = 0;
const arrivals = createEvent<[NotificationData]>();
const taps = createEvent<[NotificationTap]>();

export const notifications: Notifications = {
  permission: async () => notificationCentre.permission,
  async askPermission() {
    notificationCentre.timesAsked += 1;
    // The answer becomes the permission, so later reads of `permission` agree with it.
    notificationCentre.permission = notificationCentre.answer;
    return notificationCentre.answer === 'granted';
  },
  async makeChannel({ id }) {
    notificationCentre.channels.push(id);
  },
  pushToken: async () => notificationCentre.pushToken,
  async dropPushToken() {
    if (notificationCentre.isOffline) throw new Error('SERVICE_NOT_AVAILABLE');
    // Gives a different token after each drop: `push-token`, then `push-token+`, then
    // `push-token++`. A null token stays null.
    notificationCentre.pushToken &&= `${notificationCentre.pushToken}+`;
  },
  scheduled: async () => [...notificationCentre.scheduled].map(([id, { data }]) => ({ id, data })),
  async schedule(plan) {
    // Counts on across resets, so an id from before a reset never names a later plan.
    lastId += 1;
    notificationCentre.scheduled.set(`scheduled-${lastId}`, plan);
  },
  async cancel(id) {
    notificationCentre.scheduled.delete(id);
  },
  async cancelAll() {
    notificationCentre.scheduled.clear();
  },
  async setBadge(count) {
    notificationCentre.badge = count;
  },
  async dismissDelivered(goes = () => true) {
    // Keeps the entries for which `goes` is false; without an argument all of them go.
    notificationCentre.delivered = notificationCentre.delivered.filter((data) => !goes(data));
  },
  setDisplayRule(rule) {
    shows = rule;
  },
  onArrival: arrivals.subscribe,
  lastTap: () => notificationCentre.lastTap,
  forgetLastTap() {
    notificationCentre.lastTap = null;
  },
  onTap: taps.subscribe,
};

/** A notification arrives while the app runs. Returns whether it is shown. */
export function receiveNotification(data: NotificationData): boolean {
  arrivals.emit(data);
  return shows(data);
}

export function tapNotification(tap: NotificationTap) {
  // Stored before emitting: a listener may call `forgetLastTap`, and storing afterwards would
  // bring the tap back.
  notificationCentre.lastTap = tap;
  taps.emit(tap);
}
