/*
 * Lays out one person as a row: the avatar, the name with details under it, and a slot at the end
 * for whatever the list needs there. The button for removing somebody goes into that slot, while
 * checkmarks and locked labels come from other lists.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { accountName, type Person } from '@/api/records/people';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePanelTexts } from '../texts/usePanelTexts';

type PersonLineProps = {
  person: Partial<Person>;
  avatarSize?: number;
  subtitle?: string | null;
  /** Below the name. */
  below?: ReactNode;
  /** At the end of the line. */
  children?: ReactNode;
};

/**
 * `person` may be incomplete: a missing or empty name is replaced by a general word for a friend,
 * though the avatar still gets the name as it is.
 */
export function PersonLine({ person, avatarSize = 32, subtitle, below, children }: PersonLineProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  const { name } = person;
  // Empty parts drop out before joining, so the dot only appears between two facts. If neither
  // exists, the whole line is left out.
  const facts = [accountName(person), subtitle].filter(Boolean).join(' · ');
  return (
    <View style={styles.row}>
      <PersonAvatar name={name} avatar={person.avatar} size={avatarSize} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
          {name || texts.friendName}
        </Text>
        {!!facts && <Text style={[styles.subtitle, { color: colors.textDim }]}>{facts}</Text>}
        {below}
      </View>
      {children}
    </View>
  );
}

type RemoveButtonProps = { name: string | null | undefined; disabled: boolean; onPress: () => void };

/**
 * The label includes the name, because a list has one of these buttons per row and the icon alone
 * wouldn't tell whom it removes.
 */
export function RemoveButton({ name, disabled, onPress }: RemoveButtonProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  return (
    <Touchable
      rippleBorderless
      accessibilityLabel={`${texts.remove} ${name || texts.friendName}`}
      accessibilityState={{ disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.remove, disabled && styles.off]}
    >
      <Ionicons name="close" size={18} color={colors.textDim} />
    </Touchable>
  );
}

/**
 * `minWidth: 0` lets the texts shrink below their natural width, so a long name is cut instead of
 * pushing the end of the row out.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 12,
    paddingRight: 4,
    paddingVertical: 8,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22 },
  subtitle: { fontSize: 13, lineHeight: 18 },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.45 },
});
