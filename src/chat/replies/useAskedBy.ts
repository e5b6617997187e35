import { useChat } from '@/chat/state/ChatContext';
import { usePersonInChat } from '@/sharing/membership/usePersonInChat';
import { otherAsker } from './otherAsker';

/** The name of whoever else wants what the running reply asks of the user. */
export function useAskedBy(): string | undefined {
  const chat = useChat();
  const asker = chat.chatRows.use((rows) => otherAsker(chat, rows));
  const { name } = usePersonInChat(asker ?? { user_id: '' }, {
    conversationId: chat.conversationId.use(),
    ownId: chat.user.id,
  });
  return asker && name;
}
