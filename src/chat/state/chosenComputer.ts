import type { OpenChat } from '@/chat/openChat';
import { type ChosenComputer, localDeviceSelectionOf } from '@/computers/run-location/localDeviceSelection';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { isNewChat } from './chatIdentity';
import { isBotChat } from './conversationKind';

/** Under which the chosen computer is remembered. A new chat has no id yet. */
export const runPlaceKey = (chat: OpenChat): string =>
  isNewChat(chat) ? chat.newChatKey : chat.conversationId.get();

/** Guests use the computers that the owner shares, and bots run where they were set up. */
export const mayChooseComputers = (chat: OpenChat): boolean =>
  !isGuestRole(chat.memberRole.get()) && !isBotChat(chat.record.get());

/** Returns null if the chat runs in the cloud. */
export const chosenComputer = (chat: OpenChat): ChosenComputer | null =>
  mayChooseComputers(chat) ? localDeviceSelectionOf(runPlaceKey(chat)).device : null;
