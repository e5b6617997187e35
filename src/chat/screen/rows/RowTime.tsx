/*
 * Shows the time above a row, but only if timeSeparatorIds has picked that row.
 */
import { StyleSheet } from 'react-native';
import { useChat } from '@/chat/state/ChatContext';
import { timeSeparatorIds } from '@/chat/transcript/timeSeparators';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { formatChatTime } from '@/i18n/dateLabels';
import { useUiLanguage } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function RowTime({ row }: { row: ChatRow }) {
  const chat = useChat();
  const language = useUiLanguage();
  const { colors } = useTheme();
  // The selector ignores the rows it is given: the subscription only makes it run again when they
  // change. Its result is a boolean, so a row isn't rendered again for the separators of others.
  const isShown = chat.chatRows.use(() => timeSeparatorIds(chat).has(row.id));
  return isShown ? (
    <Text style={[styles.time, { color: colors.textDim }]}>{formatChatTime(row.at, language)}</Text>
  ) : null;
}

const styles = StyleSheet.create({
  time: { marginTop: 2, marginBottom: 12, fontSize: 11, lineHeight: 16, textAlign: 'center' },
});
