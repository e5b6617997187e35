/*
 * Draws the headings of the drawer's lists. `SectionTitle` is a button that opens and closes its
 * section, with an optional link at the other end of the line; it holds no state, so the parent
 * must change `open` in `onToggle`. `ListTitle` is a plain heading of the same look.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { drawerStyles } from './drawerStyles';

type SectionTitleProps = {
  title: string;
  open: boolean;
  onToggle: () => void;
  unread?: number;
  /**
   * A button of its own beside the toggle, so pressing it doesn't open or close the section. Its
   * spoken label includes the title, since the visible label alone wouldn't tell which section is
   * meant.
   */
  link?: { label: string; onPress: () => void };
};

export function SectionTitle({ title, open, onToggle, unread = 0, link }: SectionTitleProps) {
  const { colors } = useTheme();
  // An open section passes 0 to the badge, as its rows are there to be seen; a closed one with 3
  // unread passes 3.
  const hiddenUnread = open ? 0 : unread;
  const dimmed = { color: colors.textDim };
  return (
    <View style={styles.line}>
      <Touchable accessibilityState={{ expanded: open }} onPress={onToggle} style={styles.toggle}>
        <Text style={[drawerStyles.heading, dimmed]}>{title}</Text>
        <Ionicons name={open ? 'chevron-down' : 'chevron-forward'} size={13} color={colors.textDim} />
        <UnreadBadge count={hiddenUnread} />
      </Touchable>
      {link && (
        <Touchable accessibilityLabel={`${title} · ${link.label}`} onPress={link.onPress} style={styles.link}>
          <Text style={[styles.linkText, dimmed]}>{link.label}</Text>
        </Touchable>
      )}
    </View>
  );
}

/**
 * Uses the toggle's style too, for the same height and indent, but can't be pressed.
 */
export function ListTitle({ children }: { children: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.line, styles.toggle]}>
      <Text
        accessibilityRole="header"
        aria-level={2}
        style={[drawerStyles.heading, { color: colors.textDim }]}
      >
        {children}
      </Text>
    </View>
  );
}

/**
 * `flexShrink` lets a long title give way to the link beside it.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginTop: 10 },
  toggle: {
    minHeight: 36,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    borderRadius: 8,
  },
  link: { minHeight: 36, justifyContent: 'center', paddingHorizontal: 10, borderRadius: 8 },
  linkText: { fontSize: 13 },
});
