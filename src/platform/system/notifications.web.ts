import type { Notifications } from './notificationTypes';

const nothing = async () => {};
const never = () => () => {};

const HIGHEST_SHOWN = 9999;

let badge = 0;

/** Tabs have no icon badge, so the number is shown in the title. */
function showBadge() {
  const title = document.title.replace(/^\(\d+\) /, '');
  const counted = badge > 0 ? `(${badge}) ${title}` : title;
  if (document.title !== counted) document.title = counted;
}
// Each page sets its own title, without the number.
new MutationObserver(showBadge).observe(document.head, {
  childList: true,
  characterData: true,
  subtree: true,
});

export const notifications: Notifications = {
  permission: async () => 'denied',
  askPermission: async () => false,
  makeChannel: nothing,
  pushToken: async () => null,
  dropPushToken: nothing,
  scheduled: async () => [],
  schedule: async () => {
    throw new Error('Browsers schedule no notifications');
  },
  cancel: nothing,
  cancelAll: nothing,
  async setBadge(count) {
    // Longer numbers are written as 1e+21, which `showBadge` wouldn't find again.
    badge = Math.min(count, HIGHEST_SHOWN);
    showBadge();
  },
  dismissDelivered: nothing,
  setDisplayRule: () => {},
  onArrival: never,
  lastTap: () => null,
  forgetLastTap: () => {},
  onTap: never,
};
