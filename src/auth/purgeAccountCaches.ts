import { resetClientCaches } from '@/api/session/session';
import { clearLocalChatStore } from '@/cache/messages/messageFiles';
import { clearMessageOutboxes } from '@/cache/outbox/outboxStore';
import { purgeQueryCaches } from '@/cache/purgeQueryCaches';
import { createTurns } from '@/lib/turns';
import { deviceNotices } from './deviceNotices';

type Clearing = () => unknown;

const clearings = new Set<Clearing>();

/** For what other folders keep of an account on the device: cleared whenever the account changes. */
export function onAccountPurge(clear: Clearing) {
  clearings.add(clear);
  return () => {
    clearings.delete(clear);
  };
}

/**
 * One purge at a time: whoever signs in waits for the last, so that what a sign-out left running can't empty
 * the next account's caches.
 */
const inTurn = createTurns();

async function clearAll(steps: Iterable<Clearing>): Promise<void> {
  await Promise.allSettled(Array.from(steps, async (clear) => clear()));
}

/** Empties everything that the device keeps for quicker reading. Never fails. */
export const purgeAccountCaches = () =>
  inTurn(() =>
    clearAll([
      resetClientCaches,
      ...clearings,
      clearLocalChatStore,
      purgeQueryCaches,
      deviceNotices().dismissDelivered,
    ]),
  );

/** Forgets the messages that wait to be sent. Never fails. */
export const forgetWaitingMessages = () => inTurn(() => clearAll([clearMessageOutboxes]));
