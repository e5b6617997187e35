/*
 * Draws a centred bar with an eye icon and the read-only text.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * `bottomInset` is added to the normal padding instead of replacing it: 34 gives `space.lg` + 34
 * below the text. With the default of 0, the padding is the same above and below.
 */
export function ReadOnlyBar({ bottomInset = 0 }: { bottomInset?: number }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return (
    <View style={[styles.bar, { borderTopColor: colors.border, paddingBottom: space.lg + bottomInset }]}>
      <Ionicons name="eye-outline" size={18} color={colors.textDim} />
      <Text style={[font.label, { color: colors.textDim }]}>{t('chatMembers.readOnly')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.sm,
    paddingTop: space.lg,
    paddingHorizontal: space.lg,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
