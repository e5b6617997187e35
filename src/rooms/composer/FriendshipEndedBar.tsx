import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** In place of the composer when the two are no longer friends. */
export function FriendshipEndedBar() {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return (
    <View style={[styles.bar, { borderTopColor: colors.border }]}>
      <Text style={[font.label, styles.text, { color: colors.textDim }]}>{t('roomChat.readOnly')}</Text>
      <PillButton label={t('roomChat.friends')} onPress={() => openAppSection('/(tabs)/friends')} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    padding: space.lg,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  text: { flex: 1 },
});
