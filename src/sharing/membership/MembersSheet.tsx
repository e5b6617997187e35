/*
 * Lists the people in a chat, with a button for leaving it. One query, which runs only while the
 * sheet is visible, supplies the rows, the count in the title and the user's role, which decides
 * whether shared computers are listed as well. Closing and leaving are left to the caller's
 * callbacks.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { accountName, type Person } from '@/api/records/people';
import { SharedComputersList } from '@/computers/shared/SharedComputersList';
import { type SharedComputerTarget, sharedComputerHref } from '@/computers/shared/sharedComputers';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { PickerState } from '@/skills/PickerState';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { membersQuery } from './membersQuery';

const LIST_HEIGHT = 320;

type MembersSheetProps = {
  visible: boolean;
  conversationId: string;
  /**
   * Part of the query's key, and also marks the user's own row.
   */
  userId: string;
  /**
   * Disables the leave button while it's true.
   */
  isLeaving: boolean;
  onClose: () => void;
  onLeave: () => void;
};

export function MembersSheet(props: MembersSheetProps) {
  const { visible, conversationId, userId, isLeaving, onClose, onLeave } = props;
  const { t } = useTranslation();
  // These are the same query options as in `useConversationMembership`, so an answer loaded there
  // appears at once and isn't requested again while it's fresh.
  const { data, isFetching, isError, isPaused, refetch } = useQuery({
    ...membersQuery(conversationId, userId),
    enabled: visible,
  });
  const members = data?.members ?? [];
  // A role that is missing or unknown is displayed as viewer, so nobody seems to have more rights
  // than the answer states.
  const rows: { person: Person; role: TextKey }[] = members.map((member) => ({
    person: member,
    role: member.role === 'member' ? 'chatMembers.member' : 'chatMembers.viewer',
  }));
  // The answer keeps the owner apart from the members. Adding them here also makes the title count
  // them: two members and an owner give 3. `map` has made a new array, so `unshift` doesn't alter
  // the cached answer.
  if (data?.owner) rows.unshift({ person: data.owner, role: 'chatMembers.owner' });
  // The order matters: `onClose` comes first, and the navigation is handed to `afterSheetClose`
  // instead of running while the sheet is still open.
  const openComputer = (target: SharedComputerTarget) => {
    onClose();
    afterSheetClose(() => pushPage(sharedComputerHref(conversationId, target)));
  };
  // The loading and error display depends on `data` being absent, so a failed reload leaves the
  // rows already loaded in place. A paused query, as when the device is offline, is neither
  // fetching nor failed, so `isPaused` has to count as an error to offer a retry.
  return (
    <ConfirmSheet
      visible={visible}
      title={data ? t('chatMembers.membersLabel', { count: rows.length }) : t('chatMembers.title')}
      bodyMaxHeight={LIST_HEIGHT}
      onClose={onClose}
      actions={[
        {
          label: t('chatMembers.leave'),
          primary: true,
          destructive: true,
          disabled: isLeaving,
          onPress: onLeave,
        },
      ]}
    >
      {!data && (
        <PickerState loading={isFetching} error={isError || isPaused} onRetry={() => void refetch()} />
      )}
      <View style={styles.rows}>
        {rows.map(({ person, role }) => (
          <MemberRow key={person.user_id} person={person} role={t(role)} isOwn={person.user_id === userId} />
        ))}
      </View>
      {visible && data?.my_role === 'member' && (
        <SharedComputersList conversationId={conversationId} onOpen={openComputer} />
      )}
    </ConfirmSheet>
  );
}

type MemberRowProps = { person: Person; role: string; isOwn: boolean };

/**
 * `role` arrives translated. The "you" suffix is nested in the name's text, so both share one line
 * and are cut together.
 */
function MemberRow({ person, role, isOwn }: MemberRowProps) {
  const { name } = person;
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return (
    <View style={styles.row}>
      <PersonAvatar name={name} avatar={person.avatar} size={32} />
      <View style={styles.person}>
        <Text numberOfLines={1} style={font.body}>
          {name}
          {isOwn && <Text style={{ color: colors.textDim }}>{` · ${t('chatMembers.you')}`}</Text>}
        </Text>
        <Text numberOfLines={1} style={font.label}>
          {accountName(person)}
        </Text>
      </View>
      <Text style={[font.label, { color: colors.textDim }]}>{role}</Text>
    </View>
  );
}

/**
 * `flex: 1` gives the names the width that the avatar and role leave, so a long name is cut and
 * doesn't push the role out.
 */
const styles = StyleSheet.create({
  rows: { alignSelf: 'stretch', gap: space.md, paddingVertical: space.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.md },
  person: { flex: 1 },
});
