/*
 * Draws an icon button with an optional count beside it. The like and comment buttons of a post
 * use it and handle the press themselves.
 */
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type CountActionProps = {
  icon: IconName;
  label: string;
  count?: number | null;
  selected?: boolean;
  onPress: () => void;
};

export function CountAction({ icon, label, count, selected = false, onPress }: CountActionProps) {
  const { colors } = useTheme();
  // Null, undefined, 0 and negative counts become an empty text, which hides the number and adds
  // nothing to the spoken label. With the label 'Like', 3 is read as 'Like 3' and 0 as 'Like'.
  const countText = count && count > 0 ? String(count) : '';
  const color = selected ? colors.text : colors.textDim;
  return (
    <Touchable
      accessibilityLabel={`${label} ${countText}`.trim()}
      accessibilityState={{ selected }}
      onPress={onPress}
      rippleBorderless
      style={styles.action}
    >
      <Ionicons name={icon} size={18} color={color} />
      {countText !== '' && <Text style={[styles.count, { color }]}>{countText}</Text>}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  action: { minWidth: 44, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  count: { fontSize: 13, lineHeight: 18 },
});
