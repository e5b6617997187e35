import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { copySelected, exitSelecting } from './selectedMessages';
import { shareSelected } from './shareMessages';

/** What can be done with the picked messages. It stands where the composer was. */
export function SelectionBar() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isEmpty = chat.selectedRowKeys.use((keys) => !keys?.size);
  return (
    <View style={[styles.bar, { borderTopColor: colors.border }]}>
      <PillButton primary label={t('chat.share')} disabled={isEmpty} onPress={() => shareSelected(chat)} />
      <PillButton label={t('chat.copy')} disabled={isEmpty} onPress={() => void copySelected(chat)} />
      <PillButton label={t('chat.selectCancel')} onPress={() => exitSelecting(chat)} />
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
