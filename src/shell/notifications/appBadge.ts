import { session } from '@/api/session/session';
import { createQueue } from '@/lib/queue';
import { notifications } from '@/platform/system/notifications';

const inTurn = createQueue();
let newest = 0;

function update(count: number, isWanted: () => boolean): Promise<void> {
  newest += 1;
  const mine = newest;
  return inTurn(async () => {
    if (mine !== newest || !isWanted()) return;
    await notifications.setBadge(Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0);
  }).catch(() => {});
}

/** The number on the app's icon, for as long as its account is signed in. */
export function setAppBadgeCount(count: number, ownerId = session.getUserId()): Promise<void> {
  const isSignedIn = () => ownerId !== null && ownerId === session.getUserId();
  return isSignedIn() ? update(count, isSignedIn) : Promise.resolve();
}

export const clearAppBadge = () => update(0, () => true);
