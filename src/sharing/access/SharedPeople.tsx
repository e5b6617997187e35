/*
 * Lists who has access and lets the owner add or remove people. With a roster there are members
 * with roles, changed through memberChanges; plain grants come from the record and are changed
 * through choices. The add rows only open a picker in the sheet state, and the lists follow when
 * the state changes.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PanelGroup } from '../parts/PanelGroup';
import { PersonLine, RemoveButton } from '../parts/PersonLine';
import { MemberLine } from '../people/MemberLine';
import { usePanelTexts } from '../texts/usePanelTexts';
import { pickGrants, pickMembers, removeGrant } from './choices';
import { removeMember, setMemberRole } from './memberChanges';
import { visibilityOf } from './shareRecords';
import { chosenVisibility, isBusy, shownMembers, showsPasswordField } from './shareSelectors';
import type { ShareSheet } from './shareSheet';

export function SharedPeople({ sheet }: { sheet: ShareSheet }) {
  const texts = usePanelTexts();
  const state = sheet.state.use();
  const busy = isBusy(state);
  // What the record says now, as opposed to choseFriends, which follows the choice marked in the
  // panel. The two can differ, so they aren't interchangeable in the conditions below.
  const savedVisibility = visibilityOf(state.record);
  const managesMembers = state.roster !== null;
  const members = shownMembers(state);
  const choseFriends = chosenVisibility(state) === 'users';

  // Built once and placed in at most one group: with a roster and saved 'users' in the first, with
  // 'link' or without a roster in the second. A private record shows no grants.
  const grants = (state.record?.grants ?? []).map((person) => (
    <PersonLine key={person.user_id} person={person}>
      <RemoveButton name={person.name} disabled={busy} onPress={() => removeGrant(sheet, person.user_id)} />
    </PersonLine>
  ));
  const linkHint = showsPasswordField(state) ? texts.friendsHintLinkPw : texts.friendsHintLink;
  // Members stay listed while another choice is marked, so they can still be removed; the hint and
  // the add row then disappear.
  return (
    <>
      {managesMembers && (choseFriends || members.length > 0) && (
        <PanelGroup title={texts.membersSection} note={choseFriends ? texts.membersHint : undefined}>
          {members.map((member) => (
            <MemberLine
              key={member.user_id}
              member={member}
              busy={busy}
              onRole={(role) => void setMemberRole(sheet, member.user_id, role)}
              onRemove={() => void removeMember(sheet, member.user_id)}
            />
          ))}
          {savedVisibility === 'users' && grants}
          {choseFriends && <AddRow disabled={busy} onPress={() => pickMembers(sheet)} />}
        </PanelGroup>
      )}
      {(savedVisibility === 'link' || (savedVisibility === 'users' && !managesMembers)) && (
        <PanelGroup
          title={savedVisibility === 'link' ? texts.alsoSendSection : texts.friendsSection}
          note={savedVisibility === 'link' ? linkHint : texts.friendsHintUsers}
        >
          {grants}
          <AddRow disabled={busy} onPress={() => pickGrants(sheet)} />
        </PanelGroup>
      )}
    </>
  );
}

/**
 * Both groups use this row with the same label; the caller decides whether it opens the member or
 * the grant picker.
 */
function AddRow({ disabled, onPress }: { disabled: boolean; onPress: () => void }) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityState={{ disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.add, disabled && styles.off]}
    >
      <View style={[styles.plus, { backgroundColor: colors.surfaceAlt }]}>
        <Ionicons name="add" size={18} color={colors.text} />
      </View>
      <Text style={[styles.label, { color: colors.text }]}>{texts.chooseFriends}</Text>
    </Touchable>
  );
}

/**
 * The negative outlineOffset in add draws the focus outline inside the row's edge instead of
 * around it.
 */
const styles = StyleSheet.create({
  add: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    outlineOffset: -2,
  },
  off: { opacity: 0.45 },
  plus: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  label: { flex: 1, fontSize: 16, lineHeight: 22 },
});
