import { resetClientCaches } from '@/api/session/session';
import { clearChatImageCache } from '@/cache/media/chatImages';
import { forgetSharedViews } from '@/cache/media/sharedViews';
import { clearLocalChatStore } from '@/cache/messages/messageFiles';
import { forgetUnsent } from '@/cache/messages/unsentRooms';
import { clearMessageOutboxes } from '@/cache/outbox/outboxStore';
import { purgeQueryCaches } from '@/cache/purgeQueryCaches';
import { forgetStoredDrafts } from '@/composer/drafts/composerDrafts';
import { clearLocalDeviceSelections } from '@/computers/run-location/localDeviceSelection';
import { clearPersistedChatActivityCaches } from '@/conversations/activity/activityPersistence';
import { forgetSpoken } from '@/conversations/calls/spokenRows';
import { forgetUnsavedTitles } from '@/conversations/threads/unsavedTitles';
import { clearChatCaches } from '@/conversations/transcript/recentChatCaches';
import { createAbortScope, untilAborted } from '@/lib/abortScope';
import { createQueue } from '@/lib/queue';
import { forgetSharedFiles } from '@/platform/files/shareFile';
import { clearPictureCache } from '@/platform/pictures/pictureCache';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { forgetBuilds } from '@/render/cards/builds/buildJobStore';
import { forgetCardInputs } from '@/render/cards/interface-cards/uiCards';
import { forgetSources } from '@/render/citations/citationSources';
import { forgetGivenPasswords } from '@/render/links/givenPasswords';
import { forgetPictureShapes } from '@/render/media/pictureShapes';
import { forgetUnsentEdits } from '@/routines/unsentEdits';
import { forgetResumeRoute } from '@/update/carry-over/resumeRoute';
import { clearAdminUsageFiles } from '@/usage/operations/privateFolder';
import { deviceNotices } from './deviceNotices';
import { forgetAwaitedCode } from './form/awaitedCode';
import { forgetSignupPhone, forgetTypedSignIn } from './rememberedSignIn';

/**
 * One purge at a time: whoever signs in waits for the last, so that what a sign-out left running can't empty
 * the next account's caches.
 */
const inTurn = createQueue();

/** A system that never says that it is done would let nobody sign in. */
const PATIENCE_MS = 15_000;

const settled = async (...steps: (() => unknown)[]): Promise<void> => {
  await Promise.allSettled(steps.map(async (step) => step()));
};

/**
 * Runs in its turn and never fails. It is noted on the device until it is done: what dies with the app is finished
 * by the next start.
 */
function createPurge(name: string, empty: (ownerId: string) => Promise<void>) {
  const key = `duriv.purging.${name}`;
  let asked = 0;

  const run = async (ownerId: string): Promise<void> => {
    asked += 1;
    const noted = settled(() => keyValueStorage.setItem(key, ownerId));
    const emptyAll = async () => {
      await empty(ownerId);
      await noted;
      asked -= 1;
      if (!asked) await settled(() => keyValueStorage.removeItem(key));
    };
    // The note goes in the same turn: whoever signs in waits for that too.
    await inTurn(async () => {
      const { signal, cleanup } = createAbortScope(null, PATIENCE_MS);
      await settled(() => untilAborted(emptyAll(), signal));
      cleanup();
    });
  };
  const finish = async (): Promise<void> => {
    const ownerId = await keyValueStorage.getItem(key).catch(() => null);
    if (ownerId !== null) await run(ownerId);
  };
  return { run, finish };
}

const caches = createPurge('caches', () =>
  settled(
    resetClientCaches,
    // Before all that waits: late answers for the account before find nowhere to go.
    clearChatCaches,
    clearPersistedChatActivityCaches,
    clearAdminUsageFiles,
    clearChatImageCache,
    clearPictureCache,
    forgetCardInputs,
    forgetBuilds,
    forgetGivenPasswords,
    forgetPictureShapes,
    forgetSharedFiles,
    forgetSharedViews,
    forgetSources,
    forgetSpoken,
    forgetResumeRoute,
    forgetUnsavedTitles,
    forgetUnsentEdits,
    forgetTypedSignIn,
    forgetAwaitedCode,
    clearLocalChatStore,
    clearLocalDeviceSelections,
    purgeQueryCaches,
    // Not waited for: they may never be done.
    () => void deviceNotices().dismissDelivered(),
    () => void deviceNotices().clearReminders(),
    () => void deviceNotices().clearBadge(),
  ),
);
const unsentWork = createPurge('messages', (ownerId) =>
  settled(
    () => clearMessageOutboxes(ownerId),
    () => forgetUnsent(ownerId),
    () => forgetStoredDrafts(ownerId),
    forgetSignupPhone,
  ),
);

/** Empties everything that the device keeps for quicker reading, and takes back what it announces. */
export const purgeAccountCaches = () => caches.run('');

/** Forgets the messages of a user that wait to be sent, what stands in composers, and what the sign-in has kept. */
export const forgetUnsentWork = unsentWork.run;

export const finishPurges = async (): Promise<void> => {
  // The first sets aside what the second forgets.
  await caches.finish();
  await unsentWork.finish();
};
