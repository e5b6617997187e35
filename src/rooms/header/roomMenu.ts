/*
 * Builds the entries of a room's menu from the state at the moment of the call. It reads the room
 * and the cached threads directly, without hooks, so a list once built doesn't follow later
 * changes. Entries that don't apply are put in as false and filtered out at the end, which leaves
 * the order of the others as written. Pinning and selecting act at once, while search, report and
 * the confirmations wait until the menu has closed.
 */
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { clearHistory, endFriendship, savePin } from '@/rooms/actions/roomActions';
import { contactOf, roomTitle } from '@/rooms/messages/roomNames';
import { roomThread } from '@/rooms/messages/roomThread';
import { canSend, type OpenRoom, type RoomSheet } from '@/rooms/open-room/openRoom';
import { ROOM_COPY } from '@/rooms/roomCopy';
import { openSearch } from '@/rooms/search/roomSearch';
import { isSelectable, startSelecting } from '@/rooms/selection/roomSelection';
import { PIN_ICON, UNPIN_ICON } from '@/ui/icons/menuIcons';
import type { MenuItem } from '@/ui/menu/menuItems';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';

export function roomMenu(room: OpenRoom): MenuItem[] {
  const copy = copyNow(ROOM_COPY);
  const snapshot = room.snapshot.get();
  // The cache may not have this room. The pin state then comes from the room's own snapshot, and
  // `isOwnTeam` is false.
  const thread = roomThread(queryClient.getQueryData(threadsQuery.queryKey), room.id);
  // The list of chats learns first when the room is pinned on another device.
  const isPinned = (thread ?? snapshot.members?.me)?.pinned === true;
  // Reporting needs just a contact. Deleting the friend also needs `canSend` and a room that isn't
  // official, so an official room with a contact offers the report but not the deletion.
  const hasContact = contactOf(snapshot) !== null;
  // The room with our own team can be neither pinned nor left.
  const isOwnTeam = thread?.official === true;
  // The outer call happens while the menu is built, the inner one on the press. The menu is itself
  // a value of `room.sheet`, so the next sheet is set after it has closed; set at once, it could
  // be cleared by the menu's own closing.
  const openAfterMenu = (sheet: RoomSheet) => () => afterSheetClose(() => room.sheet.set(sheet));
  const items: (MenuItem | false)[] = [
    !isOwnTeam && {
      label: t(isPinned ? 'messages.unpinThread' : 'messages.pinThread'),
      icon: isPinned ? UNPIN_ICON : PIN_ICON,
      // Uses the same `isPinned` as the label, so the press does what the label said even if the
      // state has changed since.
      onPress: () => void savePin(room, !isPinned),
    },
    {
      label: copy.searchChat,
      icon: 'search-outline',
      onPress: () => afterSheetClose(() => openSearch(room)),
    },
    snapshot.messages.some(isSelectable) && {
      label: copy.msgSelect,
      icon: 'checkmark-circle-outline',
      onPress: () => startSelecting(room),
    },
    {
      label: copy.clearChat,
      icon: 'trash-outline',
      onPress: openAfterMenu({
        kind: 'confirm',
        request: {
          title: copy.clearConfirm,
          message: copy.clearNote,
          label: copy.clearDo,
          // Handed over with the request, so nothing is cleared when the entry itself is pressed.
          run: () => void clearHistory(room),
        },
      }),
    },
    hasContact && {
      label: copy.report,
      icon: 'flag-outline',
      onPress: openAfterMenu({ kind: 'report', messageId: null }),
    },
    hasContact &&
      canSend(room) &&
      !isOwnTeam && {
        label: copy.deleteFriend,
        icon: 'person-remove-outline',
        destructive: true,
        onPress: openAfterMenu({
          kind: 'confirm',
          request: {
            title: copy.deleteFriendConfirm,
            message: roomTitle(room),
            messageLines: 2,
            label: copy.deleteFriend,
            run: () => void endFriendship(room),
          },
        }),
      },
  ];
  // Comparing with false also narrows the type, so the result fits `MenuItem[]`.
  return items.filter((item) => item !== false);
}
