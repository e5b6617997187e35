import { useChat } from '@/chat/state/ChatContext';
import { otherAsker } from './otherAsker';

/** The member of a shared chat who requested the running reply; undefined if it's the user. */
export function useAskerName(): string | undefined {
  const chat = useChat();
  const asker = chat.chatRows.use((rows) => otherAsker(chat, rows));
  return asker?.name ?? undefined;
}
