import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { useRoom } from '@/rooms/RoomContext';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** In place of the composer when the two are no longer friends. What stood in it can still be copied. */
export function FriendshipEndedBar() {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const unsent = useRoom().draft.use(({ text }) => text.trim());
  return (
    <View style={[styles.bar, { borderTopColor: colors.border }]}>
      {unsent !== '' && (
        <ScrollView style={styles.unsent}>
          <Text selectable style={font.body}>
            {unsent}
          </Text>
        </ScrollView>
      )}
      <View style={styles.notice}>
        <Text style={[font.label, styles.text, { color: colors.textDim }]}>{t('roomChat.readOnly')}</Text>
        <PillButton label={t('roomChat.friends')} onPress={() => openAppSection('/(tabs)/friends')} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: space.md, padding: space.lg, borderTopWidth: StyleSheet.hairlineWidth },
  unsent: { flexGrow: 0, maxHeight: 160 },
  notice: { flexDirection: 'row', alignItems: 'center', gap: space.md },
  text: { flex: 1 },
});
