import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import {
  conversationComputersQuery,
  editRegisteredComputers,
  registeredComputersQuery,
  showSavedComputers,
} from '../computerQueries';
import { keepUnsavedComputers, localDeviceSelectionOf } from './localDeviceSelection';

/** Saves one choice after the other, so that the newest one is saved last. */
const queueSave = createQueue();

const unsavedOf = (conversationId: string) => localDeviceSelectionOf(conversationId).unsaved;

const saveNewest = (conversationId: string): Promise<void> =>
  queueSave(async () => {
    const unsaved = unsavedOf(conversationId);
    if (!unsaved) return;
    const { allowed, cloud, chatOnly } = unsaved;
    await api.setConversationComputers(conversationId, allowed, cloud, chatOnly ?? false);
    await showSavedComputers(conversationId, { allowed, cloud });
    // Otherwise the choice is also the one for new chats, which the list of all computers contains.
    if (!chatOnly) editRegisteredComputers({ allowed, cloud });
    if (unsavedOf(conversationId) === unsaved) keepUnsavedComputers(conversationId, null);
  });

/** Saves what the user has just ticked. If the server refuses, shows the server's own state again and rejects. */
export async function saveTickedComputers(conversationId: string): Promise<void> {
  const ticked = unsavedOf(conversationId);
  try {
    await saveNewest(conversationId);
  } catch (error) {
    if (unsavedOf(conversationId) !== ticked) return;
    const { queryKey } = conversationComputersQuery(conversationId);
    await Promise.all([
      queryClient.refetchQueries({ queryKey }),
      queryClient.refetchQueries({ queryKey: registeredComputersQuery.queryKey }),
    ]);
    if (unsavedOf(conversationId) === ticked) keepUnsavedComputers(conversationId, null);
    throw error;
  }
}

const RETRY_PAUSES_MS = [1000, 4000, 10_000];

/** Retries several times. If all attempts fail, the choice still counts on this device. */
export async function saveChoiceOfNewChat(conversationId: string): Promise<void> {
  for (const ms of RETRY_PAUSES_MS) {
    try {
      return await saveNewest(conversationId);
    } catch {
      await pause(ms);
    }
  }
  await saveNewest(conversationId);
}
