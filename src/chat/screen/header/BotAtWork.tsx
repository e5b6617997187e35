import { StyleSheet } from 'react-native';
import { useChat } from '@/chat/state/ChatContext';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Names the bot that is writing, or that writes next. */
export function BotAtWork() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const name = chat.run.use(({ bot }) => (bot?.ended ? bot.next : bot?.sender?.name));
  return name ? (
    <Text accessibilityLiveRegion="polite" style={[styles.line, { color: colors.textDim }]}>
      {t('bots.processing', { name })}
    </Text>
  ) : null;
}

const styles = StyleSheet.create({
  line: { paddingHorizontal: space.lg, paddingBottom: space.xs, fontSize: 12, lineHeight: 16 },
});
