/*
 * Shows a person found in the community as a card with two separate touch targets: the person,
 * which opens the profile, and a button for the relation to them. The button's label, state and
 * action come from `useRelationAction`, so the row itself keeps no state.
 */
import { StyleSheet, View } from 'react-native';
import type { CommunityUser } from '@/api/endpoints/people/community';
import { accountName } from '@/api/records/people';
import { openCommunityUser } from '@/community/posts/openPost';
import { postCount, useCommunityStrings } from '@/community/texts/communityStrings';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PersonFacts } from './PersonFacts';
import { useRelationAction } from './useRelationAction';

/**
 * The right side is left out, so that the enlarged touch area doesn't reach towards the relation
 * button.
 */
const HIT_SLOP = { top: 10, bottom: 10, left: 14 };

export function UserRow({ user }: { user: CommunityUser }) {
  // With a `post_count` of 0 or null, the second line has no post count and no separator, just the
  // account name.
  const { id, name, avatar, post_count, relation } = user;
  const strings = useCommunityStrings();
  return (
    <View style={cardRowStyles(useTheme().colors).card}>
      <Touchable hitSlop={HIT_SLOP} onPress={() => openCommunityUser(user)} style={styles.person}>
        <PersonFacts
          name={name || '—'}
          avatar={avatar}
          line={[accountName(user), post_count && postCount(post_count, strings)].filter(Boolean).join(' · ')}
        />
      </Touchable>
      {relation !== 'self' && <RelationButton id={id} name={name} relation={relation} />}
    </View>
  );
}

/**
 * A component of its own, because hooks can't be called conditionally and the user's own row must
 * not run `useRelationAction`.
 */
function RelationButton({ id, name, relation }: Pick<CommunityUser, 'id' | 'name' | 'relation'>) {
  const { label, primary, disabled, busy, onPress } = useRelationAction(id, name, relation);
  return (
    <PillButton
      small
      label={label}
      accessibilityLabel={`${label} · ${name?.trim() || '—'}`}
      primary={primary}
      disabled={disabled}
      loading={busy}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  person: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 12 },
});
