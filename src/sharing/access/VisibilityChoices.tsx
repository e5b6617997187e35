/*
 * Draws the three radio rows for who can open the item, with password rows below them when the
 * sheet state calls for it. It keeps no choice of its own: a tap calls chooseVisibility, and the
 * mark moves once the state yields another chosenVisibility.
 */
import { StyleSheet, View } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PanelGroup } from '../parts/PanelGroup';
import { usePanelTexts } from '../texts/usePanelTexts';
import { chooseVisibility } from './choices';
import { LinkPasswordRows } from './LinkPasswordRows';
import type { Visibility } from './shareRecords';
import { chosenVisibility, isBusy, showsPasswordField, showsPasswordRows } from './shareSelectors';
import type { ShareSheet } from './shareSheet';

export function VisibilityChoices({ sheet }: { sheet: ShareSheet }) {
  const texts = usePanelTexts();
  const chosen = sheet.state.use(chosenVisibility);
  const busy = sheet.state.use(isBusy);
  const asksForPassword = sheet.state.use(showsPasswordField);
  const hasPasswordRows = sheet.state.use(showsPasswordRows);
  // A roster means that friends join as members instead of getting plain access, so their row
  // needs another subtitle.
  const managesMembers = sheet.state.use(({ roster }) => roster !== null);
  // The first entry is the value compared with chosen and handed to chooseVisibility; icon, label
  // and subtitle follow by position. The order here is the order on screen.
  const choices: readonly [Visibility, IconName, string, string][] = [
    ['private', 'lock-closed-outline', texts.onlyMe, texts.onlyMeSub],
    ['users', 'people-outline', texts.friends, managesMembers ? texts.membersSub : texts.friendsSub],
    ['link', 'globe-outline', texts.anyone, asksForPassword ? texts.anyoneSubPw : texts.anyoneSub],
  ];
  return (
    <PanelGroup title={texts.whoCanOpen}>
      {choices.map(([value, icon, label, subtitle]) => (
        <Choice
          key={value}
          icon={icon}
          label={label}
          subtitle={subtitle}
          checked={value === chosen}
          busy={busy}
          onPress={() => chooseVisibility(sheet, value)}
        />
      ))}
      {hasPasswordRows && <LinkPasswordRows sheet={sheet} />}
    </PanelGroup>
  );
}

type ChoiceProps = {
  icon: IconName;
  label: string;
  subtitle: string;
  checked: boolean;
  /**
   * The same for all rows: no second choice can start while the sheet is busy.
   */
  busy: boolean;
  onPress: () => void;
};

/**
 * Only the marked row swaps its ring for a spinner while busy; the others keep theirs and are just
 * disabled.
 */
function Choice({ icon, label, subtitle, checked, busy, onPress }: ChoiceProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityState={{ checked, disabled: busy }}
      disabled={busy}
      onPress={onPress}
      style={styles.choice}
    >
      <Ionicons name={icon} size={20} color={colors.textDim} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.label, { color: colors.text }]}>
          {label}
        </Text>
        <Text numberOfLines={2} style={[styles.subtitle, { color: colors.textDim }]}>
          {subtitle}
        </Text>
      </View>
      {checked && busy ? (
        <Spinner />
      ) : (
        <View style={[styles.ring, { borderColor: checked ? colors.ink : colors.borderHi }]}>
          {checked && <View style={[styles.dot, { backgroundColor: colors.ink }]} />}
        </View>
      )}
    </Touchable>
  );
}

/**
 * The dot sits centred in the ring: 20 minus two borders of 2 leaves 16, so a dot of 10 has a gap
 * of 3 on each side.
 */
const styles = StyleSheet.create({
  choice: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 9,
    outlineOffset: -2,
  },
  texts: { flex: 1, minWidth: 0 },
  label: { fontSize: 16, lineHeight: 22 },
  subtitle: { fontSize: 13, lineHeight: 18 },
  ring: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
