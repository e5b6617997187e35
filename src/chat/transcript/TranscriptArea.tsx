import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { rereadHistory } from '@/chat/history/historyPages';
import { NEW_CHAT } from '@/chat/opening/chatIdentity';
import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { EmptyChat } from './EmptyChat';
import { ScrollToBottomButton } from './ScrollToBottomButton';
import { TranscriptList } from './TranscriptList';

const SPINNER_AFTER_MS = 400;

/** What stands between header and composer: the messages, or why there are none. */
export function TranscriptArea() {
  const chat = useChat();
  const hasRows = chat.chatRows.use((rows) => rows.length > 0);
  const wasTried = chat.historyTried.use((tried) => tried);
  const failed = chat.historyQuery.use(({ error }) => Boolean(error));
  const isNew = chat.conversationId.use((id) => id === NEW_CHAT);
  const createdHere = chat.createdHere.use((created) => created);

  if (hasRows) {
    return (
      <View style={styles.area}>
        <TranscriptList />
        <ScrollToBottomButton />
      </View>
    );
  }
  if (isNew || createdHere) return <EmptyChat />;
  if (failed) return <HistoryError />;
  if (wasTried) return <EmptyChat />;
  return (
    <View style={styles.centered}>
      <LateSpinner after={SPINNER_AFTER_MS} />
    </View>
  );
}

function HistoryError() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return (
    <View style={styles.centered}>
      <Text style={[font.label, { color: colors.textDim }]}>{t('chat.historyUnavailable')}</Text>
      <PillButton label={t('common.retry')} onPress={() => void rereadHistory(chat)} />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  centered: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl, gap: space.lg },
});
