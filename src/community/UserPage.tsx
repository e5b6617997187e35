/*
 * Shows one community member: a profile at the head of the list of their posts, or a note if the
 * person is gone. The route gives the id and perhaps a name, which fills the profile until the
 * loaded pages bring the person's record. That record then decides whether the block menu and the
 * relation button appear. The page is keyed by account and member, so a change of either starts
 * with fresh state.
 */
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import type { CommunityUser } from '@/api/endpoints/people/community';
import { accountName } from '@/api/records/people';
import { SignedInPage } from '@/auth/SignedInPage';
import { postCount } from '@/community/texts/communityStrings';
import { textOf } from '@/lib/readers';
import { useRelationAction } from '@/people/useRelationAction';
import { PillButton } from '@/ui/controls/PillButton';
import { MenuButton } from '@/ui/header/MenuButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { ListPage } from '@/ui/pages/ListPage';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PostList } from './posts/PostList';
import { personPages } from './posts/postQueries';
import { usePostMenu } from './posts/usePostMenu';
import { usePostPages } from './posts/usePostPages';
import { useCommunityStrings } from './texts/communityStrings';

export default function CommunityUserScreen() {
  const { uid, name } = useLocalSearchParams();
  const userId = textOf(uid);
  return (
    <SignedInPage>
      {({ id }) => <UserPage key={`${id} ${userId}`} ownerId={id} userId={userId} knownName={textOf(name)} />}
    </SignedInPage>
  );
}

/**
 * `knownName` comes from the route and may be empty. It is shown only as long as the record has no
 * name to offer.
 */
type UserPageProps = { ownerId: string; userId: string; knownName: string };

/**
 * One query result feeds the header, the profile and the list, so they agree on whether the person
 * exists. Author names and pull to refresh are switched off in the list, whose posts all belong to
 * the person in the profile. An empty list has a different text on the user's own page.
 */
function UserPage({ ownerId, userId, knownName }: UserPageProps) {
  const strings = useCommunityStrings();
  const pages = usePostPages(personPages(ownerId, userId), userId !== '');
  const { person, isGone } = pages;
  // Falsy until the person has loaded, so the menu isn't offered for someone who may turn out to
  // be the user or an official account.
  const canBlock = person && !isGone && !person.self && !person.official;
  return (
    <ListPage plain>
      <ScreenHeader title={strings.user} right={canBlock && <PersonMenu person={person} />} />
      {isGone ? (
        <EmptyNote text={strings.noUsers} />
      ) : (
        <PostList
          pages={pages}
          showAuthor={false}
          canPull={false}
          head={<Profile userId={userId} knownName={knownName} person={person} />}
          empty={<EmptyNote text={userId === ownerId ? strings.emptyMine : strings.emptyFeed} />}
        />
      )}
    </ListPage>
  );
}

/**
 * The action and the sheets come from the same hook call, so `sheets` has to be rendered here for
 * whatever `block` opens to appear.
 */
function PersonMenu({ person }: { person: CommunityUser }) {
  const strings = useCommunityStrings();
  const { block, sheets } = usePostMenu();
  return (
    <>
      <MenuButton
        name="ellipsis-horizontal"
        label={strings.block}
        items={[
          {
            label: strings.block,
            icon: 'ban-outline',
            destructive: true,
            // Goes through `afterSheetClose` so that blocking starts once the menu is out of the
            // way.
            onPress: () => afterSheetClose(() => block(person)),
          },
        ]}
      />
      {sheets}
    </>
  );
}

type ProfileProps = { userId: string; knownName: string; person?: CommunityUser | null };

/**
 * Works with and without a record. `||` rather than `??` makes an empty name in the record fall
 * back to `knownName` too, and if both are empty a single space keeps the line's height, so the
 * content below doesn't jump when the name arrives. The line below the name joins account name and
 * post count with a dot; an empty part is dropped first, so no dot stands alone.
 */
function Profile({ userId, knownName, person }: ProfileProps) {
  const name = person?.name || knownName;
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  return (
    <View style={[styles.profile, { borderBottomColor: colors.border }]}>
      <PersonAvatar name={name} avatar={person?.avatar} size={72} />
      <Text accessibilityRole="header" numberOfLines={2} style={[styles.name, { color: colors.text }]}>
        {name || ' '}
      </Text>
      {person && (
        <Text style={[styles.count, { color: colors.textDim }]}>
          {[accountName(person), postCount(person.post_count ?? 0, strings)].filter(Boolean).join(' · ')}
        </Text>
      )}
      {person && !person.self && <Relation userId={userId} name={name} relation={person.relation} />}
    </View>
  );
}

/**
 * A component of its own because its hook needs the loaded relation and can't be called
 * conditionally. `Profile` mounts it only once there is a person other than the user.
 */
function Relation({ userId, name, relation }: { userId: string; name: string; relation?: string | null }) {
  const { label, primary, disabled, busy, onPress } = useRelationAction(userId, name, relation);
  return <PillButton {...{ label, primary, disabled, onPress }} loading={busy} style={styles.relation} />;
}

/**
 * `relation` has a minimum width, so the button doesn't shrink to a very short label.
 */
const styles = StyleSheet.create({
  profile: {
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 20,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  name: { marginTop: 12, fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  count: { marginTop: 2, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  relation: { marginTop: 14, minWidth: 120 },
});
