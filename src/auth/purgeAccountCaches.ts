import { resetClientCaches } from '@/api/session/session';
import { clearChatImageCache } from '@/cache/media/chatImages';
import { clearLocalChatStore } from '@/cache/messages/messageFiles';
import { clearMessageOutboxes } from '@/cache/outbox/outboxStore';
import { purgeQueryCaches } from '@/cache/purgeQueryCaches';
import { clearPersistedChatActivityCaches } from '@/conversations/activity/activityPersistence';
import { clearChatCaches } from '@/conversations/transcript/recentChatCaches';
import { createTurns } from '@/lib/turns';
import { deviceNotices } from './deviceNotices';

/**
 * One purge at a time: whoever signs in waits for the last, so that what a sign-out left running can't empty
 * the next account's caches.
 */
const inTurn = createTurns();

const settled = async (...steps: (() => unknown)[]): Promise<void> => {
  await Promise.allSettled(steps.map(async (step) => step()));
};

/** Empties everything that the device keeps for quicker reading. Never fails. */
export const purgeAccountCaches = () =>
  inTurn(() =>
    settled(
      resetClientCaches,
      // Before all that waits: late answers for the account before find nowhere to go.
      clearChatCaches,
      clearPersistedChatActivityCaches,
      clearChatImageCache,
      clearLocalChatStore,
      purgeQueryCaches,
      deviceNotices().dismissDelivered,
    ),
  );

/** Forgets the messages that wait to be sent. Never fails. */
export const forgetWaitingMessages = () => inTurn(clearMessageOutboxes);
