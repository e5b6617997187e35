/*
 * Shows a friend as a row that is a checkbox as a whole, built on PersonLine with a checkmark or a
 * reason at its end. The row holds no state: the parent says whether it is picked and handles the
 * toggle. The checkmark is exported for other lists with the same look.
 */
import { StyleSheet } from 'react-native';
import { accountName, type Person } from '@/api/records/people';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PersonLine } from '../parts/PersonLine';
import { usePanelTexts } from '../texts/usePanelTexts';

type FriendLineProps = {
  friend: Partial<Person>;
  isPicked: boolean;
  /** For friends who can't be picked: why, such as "Joined". */
  lockedLabel?: string | null;
  onToggle: () => void;
};

/**
 * Only null means unlocked; an empty label still locks the row. A locked friend is announced as
 * checked whatever `isPicked` says, and pressing does nothing.
 */
export function FriendLine({ friend, isPicked, lockedLabel = null, onToggle }: FriendLineProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  const isLocked = lockedLabel !== null;
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={[friend.name || texts.friendName, accountName(friend), lockedLabel]
        .filter(Boolean)
        .join(', ')}
      accessibilityState={{ checked: isPicked || isLocked, disabled: isLocked }}
      disabled={isLocked}
      onPress={onToggle}
      style={styles.row}
    >
      <PersonLine person={friend} avatarSize={36}>
        {isLocked ? (
          <Text style={[styles.locked, { color: colors.textDim }]}>{lockedLabel}</Text>
        ) : (
          <Checkmark isPicked={isPicked} />
        )}
      </PersonLine>
    </Touchable>
  );
}

/**
 * Draws the state only. The row around it must carry the checkbox role and the checked state for
 * screen readers.
 */
export function Checkmark({ isPicked }: { isPicked: boolean }) {
  const { colors } = useTheme();
  return (
    <Ionicons
      name={isPicked ? 'checkmark-circle' : 'ellipse-outline'}
      size={22}
      color={isPicked ? colors.ink : colors.borderHi}
      style={styles.mark}
    />
  );
}

/**
 * The negative offset draws the outline inside the row, since the box of PanelGroup clips what
 * reaches beyond it.
 */
const styles = StyleSheet.create({
  row: { outlineOffset: -2 },
  locked: { fontSize: 14, lineHeight: 20, marginRight: 12 },
  mark: { marginRight: 12 },
});
