import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { notifications } from '@/platform/system/notifications';
import { isMessage } from './notificationRules';

const runInTurn = createQueue();
let latestUpdate = 0;

function update(count: number, isStillWanted: () => boolean): Promise<void> {
  latestUpdate += 1;
  const thisUpdate = latestUpdate;
  return runInTurn(async () => {
    if (thisUpdate !== latestUpdate || !isStillWanted()) return;
    const badge = Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0;
    await notifications.setBadge(badge);
    // The messages of these notifications have been read, perhaps on another device. Those without data are
    // mostly messages, too.
    if (!badge) await notifications.dismissDelivered((data) => !data || isMessage(data));
  }).catch(() => {});
}

export function setAppBadgeCount(count: number, ownerId = session.getUserId()): Promise<void> {
  const isSignedIn = () => ownerId !== null && ownerId === session.getUserId();
  return isSignedIn() ? update(count, isSignedIn) : Promise.resolve();
}

export const clearAppBadge = () => update(0, () => true);
