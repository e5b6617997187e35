/*
 * Shows the menu of a post as a bottom sheet with round buttons that wrap onto further lines. The
 * caller owns the visibility and supplies the items; the sheet only reports presses and the wish
 * to close.
 */
import { StyleSheet, View } from 'react-native';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * The label is also the React key, so labels must differ within one menu. A destructive item gets
 * the danger color for both its icon and its label.
 */
export type PostMenuItem = { label: string; icon: IconName; destructive?: boolean; onPress: () => void };

type PostMenuSheetProps = { visible: boolean; items: readonly PostMenuItem[]; onClose: () => void };

export function PostMenuSheet({ visible, items, onClose }: PostMenuSheetProps) {
  const { more } = useCommunityStrings();
  const { font } = useTheme();
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <SheetHeading style={font.title}>{more}</SheetHeading>
      <View style={styles.items}>
        {items.map((item) => (
          <RoundAction
            key={item.label}
            item={item}
            onPress={() => {
              // Closes first, so that state which onClose resets can't undo what the item's own
              // action sets right after it.
              onClose();
              item.onPress();
            }}
          />
        ))}
      </View>
    </BottomSheet>
  );
}

function RoundAction({ item, onPress }: { item: PostMenuItem; onPress: () => void }) {
  const { colors } = useTheme();
  const color = item.destructive ? colors.danger : colors.text;
  return (
    <Touchable
      onPress={onPress}
      rippleColor="transparent"
      style={({ pressed }) => [styles.item, pressed && styles.pressed]}
    >
      <View style={[styles.disc, { backgroundColor: colors.surfaceAlt }]}>
        <Ionicons name={item.icon} size={22} color={color} />
      </View>
      <Text numberOfLines={2} style={[styles.label, { color }]}>
        {item.label}
      </Text>
    </Touchable>
  );
}

/**
 * The fixed width of 84 keeps the discs in even columns whatever the length of the labels, which
 * wrap to two lines at most.
 */
const styles = StyleSheet.create({
  items: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16, columnGap: 4, marginTop: 16 },
  item: { width: 84, alignItems: 'center', gap: 6 },
  pressed: { opacity: 0.6 },
  disc: { width: 52, height: 52, borderRadius: 26, alignItems: 'center', justifyContent: 'center' },
  label: { fontSize: 13, lineHeight: 18, textAlign: 'center' },
});
