import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, NEW_CHAT } from '@/chat/state/chatIdentity';
import { isBotChat } from '@/chat/state/conversationKind';
import { showSheet } from '@/chat/state/openSheets';
import {
  type ChosenComputer,
  localDeviceSelectionOf,
  newDraftKey,
  setLocalDeviceSelection,
} from '@/computers/run-location/localDeviceSelection';
import { createStore } from '@/lib/store';
import { keyboard } from '@/platform/screen/keyboard';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** A new chat stores its chosen computer under this key until the conversation exists. */
export const newChatComputers = () => ({ newChatKey: newDraftKey() });

/** True once the conversation's computer has been loaded: a message sent earlier would run elsewhere. */
export const runPlaceState = () => ({ runPlaceKnown: createStore(false) });

export const runPlaceKey = (chat: OpenChat): string =>
  isNewChat(chat) ? chat.newChatKey : chat.conversationId.get();

export const useRunPlaceKey = (chat: OpenChat): string =>
  chat.conversationId.use((id) => (id === NEW_CHAT ? chat.newChatKey : id));

/** Guests use the computers that the owner shares, and bots run where they were set up. */
export const choosesComputers = (chat: OpenChat): boolean =>
  !isGuestRole(chat.memberRole.get()) && !isBotChat(chat.record.get());

export function useChoosesComputers(chat: OpenChat): boolean {
  const ofOthers = chat.memberRole.use(isGuestRole);
  const amongBots = chat.record.use(isBotChat);
  return !ofOthers && !amongBots;
}

/** Returns null if the chat runs in the cloud. */
export const chosenComputer = (chat: OpenChat): ChosenComputer | null =>
  choosesComputers(chat) ? localDeviceSelectionOf(runPlaceKey(chat)).device : null;

export function restoreComputer(chat: OpenChat, computer: LocalDevice | null) {
  if (!choosesComputers(chat)) return;
  const chosen = computer && { device_id: computer.device_id, name: computer.name ?? '' };
  setLocalDeviceSelection(runPlaceKey(chat), chosen);
}

export function openComputers(chat: OpenChat) {
  keyboard.makeRoom();
  showSheet(chat, 'computers');
}
