import type { Notifications } from './notificationTypes';

const nothing = async () => {};
const never = () => () => {};

/** A page in a browser gets no pushes and reminds of nothing once it is closed. */
export const notifications: Notifications = {
  permission: async () => 'denied',
  askPermission: async () => false,
  makeChannel: nothing,
  pushToken: async () => null,
  scheduled: async () => [],
  schedule: async () => {
    throw new Error('Browsers schedule no notifications');
  },
  cancel: nothing,
  cancelAll: nothing,
  setBadge: nothing,
  dismissDelivered: nothing,
  setDisplayRule: () => {},
  onArrival: never,
  lastTap: () => null,
  forgetLastTap: () => {},
  onTap: never,
};
