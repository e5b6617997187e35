import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/auth/AuthProvider';
import { ChatScreen } from '@/chat/ChatScreen';
import { mainConversationQuery } from '@/conversations/threads/mainConversation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { Spinner } from '@/ui/controls/Spinner';
import { LoadFailure } from '@/ui/pages/LoadFailure';
import { TitlePage } from './TitlePage';

export function AssistantTab() {
  const { user } = useAuth();
  const { id, temp, draftKey } = useLocalSearchParams<{ id?: string; temp?: string; draftKey?: string }>();
  const main = useQuery({ ...mainConversationQuery, enabled: Boolean(user) });

  const chatId = id || main.data?.id;
  if (chatId) {
    // All new chats have the same id, so the draft key tells them apart.
    return <ChatScreen key={temp === '1' ? `draft:${draftKey ?? ''}` : chatId} forcedId={chatId} />;
  }
  return (
    <TitlePage title="drawer.assistant" hasDrawerButton>
      <View style={styles.centered}>
        {hasLoadFailed(main) ? (
          <LoadFailure retrying={main.isFetching} onRetry={() => void main.refetch()} />
        ) : (
          <Spinner />
        )}
      </View>
    </TitlePage>
  );
}

const styles = StyleSheet.create({
  centered: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
