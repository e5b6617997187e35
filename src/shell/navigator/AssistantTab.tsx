import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/auth/AuthProvider';
import { ChatScreen } from '@/chat/ChatScreen';
import { mainConversationQuery } from '@/conversations/threads/mainConversation';
import { useTranslation } from '@/i18n/translation';
import { isUnreadable } from '@/lib/readings';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { TitlePage } from './TitlePage';

/** The chat of the assistant tab: the one asked for, else the account's main conversation. */
export function AssistantTab() {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const { user } = useAuth();
  const { id, temp, draftKey } = useLocalSearchParams<{ id?: string; temp?: string; draftKey?: string }>();
  const main = useQuery({ ...mainConversationQuery, enabled: Boolean(user) });

  const chatId = id || main.data?.id;
  if (chatId) {
    // Every new chat is a screen of its own, though all of them are called "new".
    return <ChatScreen key={temp === '1' ? `draft:${draftKey ?? ''}` : chatId} forcedId={chatId} />;
  }
  return (
    <TitlePage title="drawer.assistant" top>
      <View style={styles.centered}>
        {isUnreadable(main) ? (
          <>
            <Text style={[font.body, { color: colors.textDim }]}>{t('common.loadFailed')}</Text>
            <Touchable onPress={() => main.refetch()} style={styles.retry}>
              <Text style={font.bodyStrong}>{t('common.retry')}</Text>
            </Touchable>
          </>
        ) : (
          <Spinner />
        )}
      </View>
    </TitlePage>
  );
}

const styles = StyleSheet.create({
  centered: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  retry: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
});
