import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { notifications } from '@/platform/system/notifications';
import { isReminder } from './notificationData';

/** Icons and titles have no room for more, and what only a broken server counts isn't written in digits. */
const MOST_SHOWN = 9999;

const inTurn = createQueue();
let newest = 0;

function update(count: number, isWanted: () => boolean): Promise<void> {
  newest += 1;
  const mine = newest;
  return inTurn(async () => {
    if (mine !== newest || !isWanted()) return;
    const shown = Number.isFinite(count) ? Math.min(MOST_SHOWN, Math.max(0, Math.floor(count))) : 0;
    await notifications.setBadge(shown);
    // What told of messages is old by then. Of a reminder nobody knows whether it was seen.
    if (!shown) await notifications.dismissDelivered((data) => !isReminder(data));
  }).catch(() => {});
}

/** The number on the app's icon, for as long as its account is signed in. */
export function setAppBadgeCount(count: number, ownerId = session.getUserId()): Promise<void> {
  const isSignedIn = () => ownerId !== null && ownerId === session.getUserId();
  return isSignedIn() ? update(count, isSignedIn) : Promise.resolve();
}

export const clearAppBadge = () => update(0, () => true);
