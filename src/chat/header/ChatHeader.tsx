import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { useChat } from '@/chat/ChatContext';
import { assistantChatTitle } from '@/chat/handoff/chatTitles';
import { newTemporaryChatRoute, openTemporaryChat } from '@/chat/handoff/openChat';
import { isTemporaryRequested, NEW_CHAT } from '@/chat/opening/chatIdentity';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/keyboard';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { IconButton } from '@/ui/header/IconButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';

export function ChatHeader() {
  const chat = useChat();
  const { t } = useTranslation();
  const id = chat.conversationId.use((one) => one);
  const title = chat.tempTitle.use((one) => one);
  const isEmpty = chat.chatRows.use((rows) => rows.length === 0);
  const { data } = useQuery({
    queryKey: ['bot-conversation', id],
    queryFn: () => api.getConversation(id, { throwOnError: true }),
    enabled: id !== NEW_CHAT,
  });
  const fallback = t(isTemporaryRequested(chat) ? 'messages.newTempChat' : 'drawer.assistant');
  const openNew = () => {
    keyboard.dismiss();
    openTemporaryChat(newTemporaryChatRoute());
  };
  return (
    <ScreenHeader
      title={title || assistantChatTitle(data?.title, fallback)}
      showBack={chat.fromSearch}
      divider={false}
      left={<DrawerButton />}
      right={
        !isEmpty && <IconButton name="create-outline" label={t('messages.newTempChat')} onPress={openNew} />
      }
    />
  );
}
