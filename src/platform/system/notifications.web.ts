import type { Notifications } from './notificationTypes';

const doNothing = async () => {};
const neverCalled = () => () => {};

const MAX_BADGE = 9999;

let badge = 0;

/** Tabs have no icon badge, so the number is shown in the title. */
function showBadge() {
  const title = document.title.replace(/^\(\d+\) /, '');
  const titleWithBadge = badge > 0 ? `(${badge}) ${title}` : title;
  if (document.title !== titleWithBadge) document.title = titleWithBadge;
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
  makeChannel: doNothing,
  pushToken: async () => null,
  dropPushToken: doNothing,
  scheduled: async () => [],
  schedule: async () => {
    throw new Error('Browsers schedule no notifications');
  },
  cancel: doNothing,
  cancelAll: doNothing,
  async setBadge(count) {
    // Longer numbers are written as 1e+21, which `showBadge` wouldn't find again.
    badge = Math.min(count, MAX_BADGE);
    showBadge();
  },
  dismissDelivered: doNothing,
  setDisplayRule: () => {},
  onArrival: neverCalled,
  lastTap: () => null,
  forgetLastTap: () => {},
  onTap: neverCalled,
};
