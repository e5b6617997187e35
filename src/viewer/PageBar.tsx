import type { AccessibilityRole } from 'react-native';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PageBarProps = {
  text: string;
  role?: AccessibilityRole;
  onPress: () => void;
  onClose: () => void;
};

/** Below a page: something that it can't do by itself, and the user can. */
export function PageBar({ text, role, onPress, onClose }: PageBarProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.bar, { backgroundColor: colors.surface, borderTopColor: colors.border }]}>
      <Touchable accessibilityRole={role} onPress={onPress} style={styles.action}>
        {/* To its end: there, the name of a file says what it is. */}
        <Text style={[styles.text, { color: colors.text }]}>{text}</Text>
      </Touchable>
      <Touchable onPress={onClose} accessibilityLabel={t('common.close')} style={styles.close}>
        <Ionicons name="close" size={20} color={colors.textDim} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  action: { flex: 1, minHeight: 44, justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 4 },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
