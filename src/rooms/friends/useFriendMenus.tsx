/*
 * Keeps one menu and one removal question for a whole list of friends, so the rows need none of
 * their own. A row passes its friend and anchor to `showMenu`, which makes the menu appear in
 * `sheets`. Choosing to remove stores the friend in a second state, which opens the question, and
 * confirming it calls `actOnFriend`. The caller has to render `sheets`, or these changes of state
 * show nothing.
 */
import { useMemo, useRef, useState } from 'react';
import type { Friend } from '@/api/endpoints/people/friends';
import { openCommunityUser } from '@/community/posts/openPost';
import { useCopy } from '@/i18n/useCopy';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { CONTACTS_COPY } from './contactsCopy';
import type { FriendRowActions } from './FriendRow';
import { nameOf } from './friendLists';
import type { FriendActions } from './useFriendActions';

export function useFriendMenus({ openChat, actOnFriend }: FriendActions) {
  const copy = useCopy(CONTACTS_COPY);
  const [menu, setMenu] = useState<{ friend: Friend; anchor: MenuAnchor } | null>(null);
  // Kept apart from `menu`, which is null again once the menu closes, while the question still
  // needs to know the friend.
  const [friendToRemove, setFriendToRemove] = useState<Friend | null>(null);
  // The ref keeps `rowActions` the same object, so that rows aren't drawn again.
  const latestOpenChat = useRef(openChat);
  // Written on each render, so a tap runs the newest `openChat` although `rowActions` dates from
  // the first render.
  latestOpenChat.current = openChat;
  const rowActions = useMemo(
    (): FriendRowActions => ({
      open: (friend) => void latestOpenChat.current(friend),
      showMenu: (friend, anchor) => setMenu({ friend, anchor }),
    }),
    [],
  );
  const sheets = (
    <>
      {menu && (
        <SheetMenu
          visible
          anchor={menu.anchor}
          caption={nameOf(menu.friend)}
          items={[
            { label: copy.chat, icon: 'chatbubble-outline', onPress: () => void openChat(menu.friend) },
            {
              label: copy.profile,
              icon: 'person-outline',
              onPress: () => openCommunityUser({ id: menu.friend.user_id, name: menu.friend.name }),
            },
            {
              label: copy.remove,
              icon: 'person-remove-outline',
              destructive: true,
              // The question waits until the menu sheet has closed, so the two sheets don't
              // overlap. The friend is held by this closure, so it is still known after `menu` has
              // become null.
              onPress: () => afterSheetClose(() => setFriendToRemove(menu.friend)),
            },
          ]}
          onClose={() => setMenu(null)}
        />
      )}
      <ConfirmSheet
        visible={friendToRemove !== null}
        title={copy.removeConfirm}
        message={friendToRemove ? nameOf(friendToRemove) : ''}
        messageLines={2}
        confirmLabel={copy.remove}
        onClose={() => setFriendToRemove(null)}
        onConfirm={() => friendToRemove && void actOnFriend(friendToRemove, 'remove')}
      />
    </>
  );
  return { rowActions, sheets };
}
