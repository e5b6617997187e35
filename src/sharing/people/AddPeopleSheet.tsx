/*
 * Shows the sheet in which the owner of a chat adds friends, manages members and chooses the
 * computers they may use. One store made by `createAddPeople` holds the state for the time the
 * sheet is open; the components below read it and call its methods, and keep only the search text
 * and a scroll reference themselves. The store loads first, and the outcome decides between
 * spinner, failure and content. Its `onAdded` callback closes the sheet once everything is done.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useAuth } from '@/auth/AuthProvider';
import { countedText } from '@/i18n/countedText';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/header/SearchField';
import { Ionicons } from '@/ui/icons/Ionicons';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useToast } from '@/ui/notices/useToast';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PanelGroup } from '../parts/PanelGroup';
import { NoFriends, PanelFailure, PanelLoading } from '../parts/PanelNotes';
import { SharePanel } from '../parts/SharePanel';
import { usePanelTexts } from '../texts/usePanelTexts';
import { type AddPeople, candidates, createAddPeople, newPeople } from './addPeople';
import { FriendLine } from './FriendLine';
import { friendsNamed, needsSearch } from './friendsToPick';
import { HistorySwitch } from './HistorySwitch';
import { MemberLine } from './MemberLine';
import { type ComputerRow, computerRows, sharedNames, sharesAny } from './memberComputers';
import { ShareComputers } from './ShareComputers';

type AddPeopleSheetProps = { visible: boolean; conversationId: string; onClose: () => void };

/**
 * A hidden sheet is unmounted, so its picks and errors are gone at the next opening. The key joins
 * user and chat: if either changes while the sheet is open, a new store is made and nothing picked
 * for one chat carries over to another.
 */
export function AddPeopleSheet({ visible, ...chat }: AddPeopleSheetProps) {
  const { user } = useAuth();
  if (!visible || !user || !chat.conversationId) return null;
  return <OpenSheet key={`${user.id} ${chat.conversationId}`} ownerId={user.id} {...chat} />;
}

type OpenSheetProps = Omit<AddPeopleSheetProps, 'visible'> & { ownerId: string };

function OpenSheet({ conversationId, ownerId, onClose }: OpenSheetProps) {
  const texts = usePanelTexts();
  const toast = useToast();
  const queries = useQueryClient();
  // `count` and `isDone` are independent. After `(1, false)`, when a friend was added but sharing
  // the computers failed, the toast tells of the friend while the sheet stays open with its error.
  const onAdded = (count: number, isDone: boolean) => {
    if (isDone) onClose();
    if (count > 0) toast.success(countedText(texts.membersAdded, count));
  };
  // The store lives longer than a single render, so it must not hold on to the first `onAdded`
  // with its old `onClose` and texts. It calls through this ref, which each render points at the
  // newest function.
  const latestOnAdded = useRef(onAdded);
  latestOnAdded.current = onAdded;
  // The initializer runs once per mount, so renders don't replace the store and lose its state.
  // `onLateFailure` goes to a toast because a change can still fail after the sheet, and with it
  // the error line, is gone.
  const [people] = useState(() =>
    createAddPeople(conversationId, {
      ownerId,
      queries,
      onAdded: (...result) => latestOnAdded.current(...result),
      onLateFailure: toast.error,
    }),
  );
  // The arrow passes on what `open` returns, so a function returned there serves React as the
  // cleanup on unmount. Braces around the call would lose it.
  useEffect(() => people.open(), [people]);
  // This frame selects just what decides between its views. The parts below read the rest of the
  // state themselves.
  const load = people.state.use((state) => state.load);
  const error = people.state.use((state) => state.error);

  // The sheet is still mounted while this handler runs, so the page is handed to `afterSheetClose`
  // rather than pushed at once.
  const addFriends = () => {
    onClose();
    afterSheetClose(() => pushPage('/contacts'));
  };
  return (
    <SharePanel title={texts.addPeopleTitle} onClose={onClose}>
      {load === 'loading' && <PanelLoading />}
      {load === 'failed' && (
        // Only a chat that can't be shared has an error text. Another try wouldn't help there.
        <PanelFailure text={error || undefined} onRetry={error ? undefined : people.load} />
      )}
      {load === 'ready' && <People people={people} onAddFriends={addFriends} />}
    </SharePanel>
  );
}

/**
 * Arranges the content by whether the chat has members yet. With members, they come first, then
 * the computers, then the friends to add. Without members, picking friends comes first and the
 * computers go to the end.
 */
function People({ people, onAddFriends }: { people: AddPeople; onAddFriends: () => void }) {
  const { t } = useTranslation();
  const state = people.state.use();
  const scroller = useRef<ScrollView>(null);
  const { roster, friends, computers, isSharingComputers } = state;
  const friendsToAdd = candidates(state);
  const hasNoMembers = !roster.length;

  // With no members and no friends to add, there would be nobody to share a computer with, so the
  // list is left out.
  const canShareComputers = !hasNoMembers || friendsToAdd.length > 0;
  // Null also covers computers that the store doesn't have; both the list and the shortcut in the
  // footer are then missing.
  const rows =
    computers && canShareComputers
      ? computerRows(computers.record, computers.choice, t('chat.runLocationCloud'))
      : null;
  // Created once, but placed in just one of two spots below, as their conditions exclude each
  // other.
  const computersList = rows && (
    <ShareComputers rows={rows} disabled={isSharingComputers} onToggle={people.toggleComputer} />
  );
  // The footer gets the rows only when the computers are the last part of the scroll view, under
  // the friends to pick. That is what makes `scrollToEnd` the right way to reach them.
  return (
    <>
      <ScrollView
        ref={scroller}
        style={styles.body}
        overScrollMode="never"
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        showsVerticalScrollIndicator={false}
      >
        {!hasNoMembers && <Members people={people} />}
        {!hasNoMembers && computersList}
        {!friends.length && <NoFriends onAddFriends={onAddFriends} />}
        {friendsToAdd.length > 0 && <Candidates people={people} />}
        {hasNoMembers && computersList}
      </ScrollView>
      <Footer
        people={people}
        // The list of computers may be below the visible area, so the button scrolls to it.
        computers={hasNoMembers && friendsToAdd.length > 0 ? rows : null}
        onShowComputers={() => scroller.current?.scrollToEnd()}
      />
    </>
  );
}

/**
 * While the store is busy, only removing is disabled. Roles stay changeable, so `setRole` has to
 * cope with a second change before the first is saved. The note depends on whether any computer is
 * shared at present.
 */
function Members({ people }: { people: AddPeople }) {
  const texts = usePanelTexts();
  const { roster, busy, computers } = people.state.use();
  const sharesComputers = computers !== null && sharesAny(computers.choice);
  return (
    <PanelGroup
      title={texts.membersSection}
      note={sharesComputers ? texts.membersHintShared : texts.membersHint}
    >
      {roster.map((member) => (
        <MemberLine
          key={member.user_id}
          member={member}
          busy={busy}
          onRole={(role) => people.setRole(member.user_id, role)}
          onRemove={() => people.remove(member.user_id)}
        />
      ))}
    </PanelGroup>
  );
}

function Candidates({ people }: { people: AddPeople }) {
  const texts = usePanelTexts();
  const state = people.state.use();
  const [search, setSearch] = useState('');
  const others = candidates(state);
  // This looks at all candidates and not at the matches, so typing can't make the field disappear.
  // If the list later gets too short for a search, the old text is ignored; otherwise it would
  // hide friends with no field left to clear it.
  const showsSearch = needsSearch(others);
  const found = showsSearch ? friendsNamed(others, search) : others;
  return (
    <PanelGroup title={texts.chooseFriends}>
      {showsSearch && (
        <View style={styles.search}>
          <SearchField value={search} onChangeText={setSearch} placeholder={texts.search} />
        </View>
      )}
      {found.map((friend) => (
        <FriendLine
          key={friend.id}
          friend={friend}
          isPicked={state.pickedIds.includes(friend.id)}
          onToggle={() => people.togglePicked(friend.id)}
        />
      ))}
      {!found.length && <EmptyNote text={texts.noMatch} />}
    </PanelGroup>
  );
}

type FooterProps = {
  people: AddPeople;
  /**
   * Null leaves out the shortcut row to the computers.
   */
  computers: readonly ComputerRow[] | null;
  onShowComputers: () => void;
};

/**
 * With no friends left to add, the footer is there only for an error, without the switch and the
 * button. With neither, it disappears along with its border.
 */
function Footer({ people, computers, onShowComputers }: FooterProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  const state = people.state.use();
  const { error, busy, showsHistory } = state;
  const canAdd = candidates(state).length > 0;
  // Counts the people that adding would bring in. For 2, the label ends in "(2)"; for 0, the
  // number is left out and the button disabled.
  const count = newPeople(state).length;
  if (!canAdd && !error) return null;
  return (
    <View style={[styles.foot, { borderTopColor: colors.border }]}>
      {computers && (
        <Touchable onPress={onShowComputers} style={styles.row}>
          <Text style={[styles.label, { color: colors.text }]}>{texts.computersSection}</Text>
          <Text numberOfLines={1} style={[styles.value, { color: colors.textDim }]}>
            {sharedNames(computers)}
          </Text>
          <Ionicons name="chevron-forward" size={17} color={colors.textDim} />
        </Touchable>
      )}
      {canAdd && <HistorySwitch value={showsHistory} onChange={people.setShowsHistory} />}
      <ErrorLine text={error} />
      {canAdd && (
        <AccountButton
          label={count ? `${texts.add} (${count})` : texts.add}
          loading={busy}
          disabled={!count}
          onPress={() => void people.add()}
        />
      )}
    </View>
  );
}

/**
 * The body takes the height of its content up to the limit and is the part that shrinks when space
 * is short, which keeps the footer in view.
 */
const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1, maxHeight: 640 },
  search: { padding: 10 },
  foot: { marginTop: 12, paddingTop: 6, borderTopWidth: StyleSheet.hairlineWidth },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 4 },
  label: { flexShrink: 0, fontSize: 16, lineHeight: 22 },
  value: { flex: 1, fontSize: 14, lineHeight: 20, textAlign: 'right' },
});
