import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { notifications } from '@/platform/system/notifications';
import { isMessage } from './notificationRules';

const runInTurn = createQueue();
let latestUpdate = 0;
let latestCount = 0;

function update(count: number, isStillWanted: () => boolean): Promise<void> {
  const hadUnread = latestCount > 0;
  latestCount = count;
  latestUpdate += 1;
  const thisUpdate = latestUpdate;
  return runInTurn(async () => {
    if (thisUpdate !== latestUpdate || !isStillWanted()) return;
    const badge = Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0;
    await notifications.setBadge(badge);
    // The messages of these notifications have been read, perhaps on another device. One without data may be a
    // reminder that the user hasn't seen, so opening the app alone doesn't remove it.
    if (!badge) await notifications.dismissDelivered((data) => (data ? isMessage(data) : hadUnread));
  }).catch(() => {});
}

export function setAppBadgeCount(count: number, ownerId = session.getUserId()): Promise<void> {
  const isSignedIn = () => ownerId !== null && ownerId === session.getUserId();
  return isSignedIn() ? update(count, isSignedIn) : Promise.resolve();
}

export const clearAppBadge = () => update(0, () => true);
