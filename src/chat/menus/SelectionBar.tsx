import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { copySelected, exitSelecting } from './selectedMessages';

/** What can be done with the picked messages. It stands where the composer was. */
export function SelectionBar() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isEmpty = chat.selectedRowIds.use((ids) => ids.size === 0);
  return (
    <View style={[styles.bar, { borderTopColor: colors.border }]}>
      <PillButton label={t('chat.selectCancel')} onPress={() => exitSelecting(chat)} />
      <PillButton primary label={t('chat.copy')} disabled={isEmpty} onPress={() => void copySelected(chat)} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    justifyContent: 'center',
    gap: space.md,
    paddingVertical: space.md,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
