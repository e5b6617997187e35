/*
 * Shows one dimmed line of text with a button that cancels. It keeps no state: the line stays
 * until the parent, told by `onCancel`, stops rendering it.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Whom the written words answer: a tap on a comment beside them is enough for that. */
export function AnsweredLine({ text, onCancel }: { text: string; onCancel: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={styles.line}>
      <Text numberOfLines={1} style={[styles.text, { color: colors.textDim }]}>
        {text}
      </Text>
      <Touchable
        rippleBorderless
        hitSlop={12}
        accessibilityLabel={t('roomChat.cancelReply')}
        onPress={onCancel}
      >
        <Ionicons name="close" size={18} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

/**
 * The full width gives the line a row of its own in a parent that wraps. `flex: 1` leaves the text
 * what the button doesn't need, so a long name is cut off instead of pushing the button out.
 */
const styles = StyleSheet.create({
  line: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12 },
  text: { flex: 1, fontSize: 13, lineHeight: 20 },
});
