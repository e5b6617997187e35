import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { createAgain } from '@/chat/conversation/newConversation';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** A chat in which nothing was said yet. */
export function EmptyChat() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const failed = chat.createFailed.use((one) => one);
  const name = chat.user.name?.trim();
  return (
    <View style={styles.centered}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {name ? t('chat.welcomeBack', { name }) : t('chat.startTitle')}
      </Text>
      {failed && <PillButton label={t('common.retry')} onPress={() => createAgain(chat)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  centered: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl, gap: space.md },
  title: { fontSize: 22, fontWeight: '600', letterSpacing: -0.4, textAlign: 'center' },
});
