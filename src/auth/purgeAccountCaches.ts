import { resetClientCaches } from '@/api/session/session';
import { clearChatImageCache } from '@/cache/media/chatImages';
import { deleteSharedDownloads } from '@/cache/media/sharedDownloads';
import { clearLocalChatStore } from '@/cache/messages/messageFiles';
import { deleteUnsentMessages } from '@/cache/messages/unsentRooms';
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
import { forgetLinkPasswords } from '@/render/links/linkPasswords';
import { forgetAspectRatios } from '@/render/media/aspectRatios';
import { forgetUnsentEdits } from '@/routines/unsentEdits';
import { forgetResumeRoute } from '@/update/carry-over/resumeRoute';
import { clearAdminUsageFiles } from '@/usage/operations/privateFolder';
import { deviceNotifications } from './deviceNotifications';
import { forgetAwaitedCode } from './form/awaitedCode';
import { forgetSignupPhone, forgetTypedSignIn } from './rememberedSignIn';

/**
 * Runs one purge at a time. Signing in waits in the same queue, so a sign-out's purge can't delete the next
 * account's data.
 */
const runInTurn = createQueue();

/** A purge that takes longer counts as done, so that a system call that never returns can't block signing in. */
const PURGE_TIMEOUT_MS = 15_000;

/** Runs all steps, even if some fail. */
const runAll = async (...steps: (() => unknown)[]): Promise<void> => {
  await Promise.allSettled(steps.map(async (step) => step()));
};

/** A purge that never rejects. A stored note marks it as unfinished, so that the next app start can finish it. */
function createPurge(name: string, empty: (ownerId: string) => Promise<void>) {
  const key = `duriv.purging.${name}`;
  let unfinished = 0;

  const run = async (ownerId = ''): Promise<void> => {
    unfinished += 1;
    const noteStored = runAll(() => keyValueStorage.setItem(key, ownerId));
    const emptyAll = async () => {
      await empty(ownerId);
      await noteStored;
      unfinished -= 1;
      if (!unfinished) await runAll(() => keyValueStorage.removeItem(key));
    };
    await runInTurn(async () => {
      const { signal, cleanup } = createAbortScope(null, PURGE_TIMEOUT_MS);
      await runAll(() => untilAborted(emptyAll(), signal));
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
  runAll(
    resetClientCaches,
    // Early in the list, so that late responses for the previous account aren't cached.
    clearChatCaches,
    clearPersistedChatActivityCaches,
    clearAdminUsageFiles,
    clearChatImageCache,
    clearPictureCache,
    forgetCardInputs,
    forgetBuilds,
    forgetLinkPasswords,
    forgetAspectRatios,
    forgetSharedFiles,
    deleteSharedDownloads,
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
    // Not awaited, because the system may never answer.
    () => void deviceNotifications().dismissDelivered(),
    () => void deviceNotifications().clearReminders(),
    () => void deviceNotifications().clearBadge(),
  ),
);
const unsentWork = createPurge('messages', (ownerId) =>
  runAll(
    () => clearMessageOutboxes(ownerId),
    () => deleteUnsentMessages(ownerId),
    () => forgetStoredDrafts(ownerId),
    forgetSignupPhone,
  ),
);

/** Keeps unsent messages and drafts. Each new cache of account data must be added to the list above. */
export const purgeAccountCaches = () => caches.run();

export const forgetUnsentWork = unsentWork.run;

export const finishPurges = async (): Promise<void> => {
  // In this order: emptying the caches moves unsent room messages to files that the second purge deletes.
  await caches.finish();
  await unsentWork.finish();
};
