import { queryClient } from '@/cache/queryClient';
import { isEmptyChat } from '@/chat/conversation/emptyChat';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { isNewChat } from '@/chat/state/chatIdentity';
import { mayChooseComputers, runPlaceKey } from '@/chat/state/chosenComputer';
import { lastUsedDesktop } from '@/computers/computerLists';
import { conversationComputersQuery, registeredComputersQuery } from '@/computers/computerQueries';
import { saveChoiceOfNewChat } from '@/computers/run-location/allowedComputers';
import { followAllowedComputers } from '@/computers/run-location/followAllowedComputers';
import {
  adoptDraftSelection,
  localDeviceSelectionOf,
  openLocalDeviceSelection,
  setLocalDeviceSelection,
  subscribeLocalDeviceSelections,
} from '@/computers/run-location/localDeviceSelection';
import { userErrorMessage } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';

function isUndecided(key: string): boolean {
  const { ready, device, cloud, changed } = localDeviceSelectionOf(key);
  return ready && !device && !cloud && !changed;
}

/** Until the user has decided about computers, a new chat runs on the computer that was used last. */
async function chooseLastUsedComputer(key: string, isShown: () => boolean) {
  const account = await queryClient.fetchQuery(registeredComputersQuery).catch(() => null);
  if (!account) return;
  const ofChat = queryClient.getQueryData(conversationComputersQuery(key).queryKey);
  const isCloudAllowed = ofChat?.cloud ?? account.cloud;
  // Without a value, the user hasn't decided about the cloud computer yet.
  if (typeof isCloudAllowed === 'boolean') return;
  const computer = lastUsedDesktop(account.devices ?? []);
  if (!computer || !isUndecided(key) || !isShown()) return;
  setLocalDeviceSelection(key, { device_id: computer.device_id, name: computer.name ?? '' });
}

/** Keeps the chosen computer up to date, and chooses one for a new chat. */
export function followRunPlace(chat: OpenChat): () => void {
  const key = runPlaceKey(chat);
  const { toast } = chat.surroundings;
  let isOver = false;
  let stopFollowing: (() => void) | null = null;
  let hasChosen = false;

  function update() {
    const { ready } = localDeviceSelectionOf(key);
    chat.runPlaceKnown.set(ready);
    const mayChoose = ready && mayChooseComputers(chat);
    if (mayChoose) stopFollowing ??= followAllowedComputers(key);
    else {
      stopFollowing?.();
      stopFollowing = null;
    }
    if (!mayChoose || hasChosen || !isEmptyChat(chat) || isIncognito(chat) || !isUndecided(key)) return;
    hasChosen = true;
    void chooseLastUsedComputer(key, () => !isOver);
  }

  let usedCloudFallback = false;
  function refreshListOnCloudFallback() {
    const { usesCloudFallback } = chat.run.get();
    // A reply runs in the cloud if the chosen computer is offline or was removed, so the cached list is out
    // of date.
    if (usesCloudFallback && !usedCloudFallback)
      void queryClient.invalidateQueries({ queryKey: ['local-devices'] });
    usedCloudFallback = usesCloudFallback;
  }

  async function loadSelection() {
    await openLocalDeviceSelection(key);
    if (isOver || isNewChat(chat) || !localDeviceSelectionOf(key).unsaved) return;
    // The user chose while the chat was new, when the server couldn't save it yet.
    await saveChoiceOfNewChat(key).catch((error: unknown) => {
      if (!isOver) toast.show(`${t('chat.aiComputers')}: ${userErrorMessage(error)}`, 'error');
    });
  }

  if (!isNewChat(chat)) adoptDraftSelection(chat.newChatKey, key);
  const unsubscribe = combineUnsubscribes(
    subscribeLocalDeviceSelections(update),
    chat.run.subscribe(refreshListOnCloudFallback),
    // `mayChooseComputers` reads these.
    ...[chat.memberRole, chat.record, chat.historyQuery, chat.createdHere].map((value) =>
      value.subscribe(update),
    ),
  );
  update();
  void loadSelection();
  return () => {
    isOver = true;
    stopFollowing?.();
    unsubscribe();
  };
}
