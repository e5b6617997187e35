/*
 * Follows the chat's rows and gives the name otherAsker finds, with null turned into undefined.
 */
import { useChat } from '@/chat/state/ChatContext';
import { otherAsker } from './otherAsker';

export function useAskedBy(): string | undefined {
  const chat = useChat();
  const asker = chat.chatRows.use((rows) => otherAsker(chat, rows));
  return asker?.name ?? undefined;
}
