import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Friend } from '@/api/endpoints/people/friends';
import { accountName } from '@/api/records/people';
import type { ThreadItem } from '@/api/records/threads';
import { contentText } from '@/conversations/transcript/contentText';
import { useCopy } from '@/i18n/useCopy';
import { PersonFacts } from '@/people/PersonFacts';
import { messageLine } from '@/rooms/messages/messageBody';
import { Spinner } from '@/ui/controls/Spinner';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CONTACTS_COPY } from './contactsCopy';
import { nameOf } from './friendLists';

export type FriendRowActions = {
  open(friend: Friend): void;
  showMenu(friend: Friend, anchor: MenuAnchor): void;
};

type FriendRowProps = {
  friend: Friend;
  room?: ThreadItem;
  isOpening: boolean;
  actions: FriendRowActions;
};

export const FriendRow = memo(function FriendRow({ friend, room, isOpening, actions }: FriendRowProps) {
  const { chat } = useCopy(CONTACTS_COPY);
  const { colors } = useTheme();
  const line = messageLine({ id: '', content: contentText(room?.last_msg) }) || friend.email;
  return (
    <MenuRow
      accessibilityHint={chat}
      accessibilityState={{ busy: isOpening }}
      onPress={() => actions.open(friend)}
      onMenu={(anchor) => actions.showMenu(friend, anchor)}
      style={cardRowStyles(colors).card}
    >
      <PersonFacts name={nameOf(friend)} avatar={friend.avatar} line={line}>
        <UnreadBadge count={room?.unread ?? 0} />
        {isOpening && <Spinner />}
      </PersonFacts>
    </MenuRow>
  );
});

export function RequestRow({ friend, children }: { friend: Friend; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={[cardRowStyles(colors).card, styles.request]}>
      <View style={styles.person}>
        <PersonFacts
          name={nameOf(friend)}
          avatar={friend.avatar}
          line={[accountName(friend), friend.name && friend.email].filter(Boolean).join(' · ')}
        />
      </View>
      <View style={styles.actions}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  request: { flexWrap: 'wrap' },
  person: { flexGrow: 1, flexShrink: 1, flexBasis: 170, flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Yoga squeezes a row's only flexible child and never wraps the row: this one has to be flexible, too.
  actions: {
    flexShrink: 1,
    maxWidth: '100%',
    marginLeft: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
});
