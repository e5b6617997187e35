/*
 * Connects an open chat with the choice of computers its replies run on. The choice is stored
 * under a key, which is a draft key while the chat is new and the conversation's id afterwards.
 * The functions here find that key, tell whether the user may choose, put back an earlier choice
 * and open the sheet for choosing.
 */
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { OpenChat } from '@/chat/openChat';
import { NEW_CHAT } from '@/chat/state/chatIdentity';
import { mayChooseComputers, runPlaceKey } from '@/chat/state/chosenComputer';
import { isBotChat } from '@/chat/state/conversationKind';
import { showSheet } from '@/chat/state/openSheets';
import { newDraftKey, setLocalDeviceSelection } from '@/computers/run-location/localDeviceSelection';
import { createStore } from '@/lib/store';
import { keyboard } from '@/platform/screen/keyboard';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** A new chat stores its chosen computer under this key until the conversation exists. */
export const newChatComputers = () => ({ newChatKey: newDraftKey() });

/** True once the conversation's computer has been loaded: a message sent earlier would run elsewhere. */
export const runPlaceState = () => ({ runPlaceKnown: createStore(false) });

/**
 * Components that use this render again with the new key once the conversation gets its id.
 */
export const useRunPlaceKey = (chat: OpenChat): string =>
  chat.conversationId.use((id) => (id === NEW_CHAT ? chat.newChatKey : id));

export function useMayChooseComputers(chat: OpenChat): boolean {
  // Both values are read before they are combined. Joining the two hook calls with `&&` would skip
  // the second for guests and change the order of hooks between renders.
  const isGuest = chat.memberRole.use(isGuestRole);
  const isWithBots = chat.record.use(isBotChat);
  return !isGuest && !isWithBots;
}

export function restoreComputer(chat: OpenChat, computer: LocalDevice | null) {
  if (!mayChooseComputers(chat)) return;
  // A null computer is passed on as null, and a computer without a name gets an empty one.
  const chosen = computer && { device_id: computer.device_id, name: computer.name ?? '' };
  setLocalDeviceSelection(runPlaceKey(chat), chosen);
}

export function openComputers(chat: OpenChat) {
  keyboard.hideOnPhones();
  showSheet(chat, 'computers');
}
