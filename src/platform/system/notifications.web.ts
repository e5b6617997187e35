import type { Notifications } from './notificationTypes';

const nothing = async () => {};
const never = () => () => {};

let badge = 0;

/** A tab has no icon of its own to count on: the number stands before the title. */
function showBadge() {
  const title = document.title.replace(/^\(\d+\) /, '');
  const counted = badge > 0 ? `(${badge}) ${title}` : title;
  if (document.title !== counted) document.title = counted;
}
// Each page brings its own title.
new MutationObserver(showBadge).observe(document.head, {
  childList: true,
  characterData: true,
  subtree: true,
});

/** A page in a browser gets no pushes and reminds of nothing once it is closed. */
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
    badge = count;
    showBadge();
  },
  dismissDelivered: nothing,
  setDisplayRule: () => {},
  onArrival: never,
  lastTap: () => null,
  forgetLastTap: () => {},
  onTap: never,
};
