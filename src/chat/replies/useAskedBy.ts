import { useChat } from '@/chat/state/ChatContext';
import { otherAsker } from './otherAsker';

/** The name of whoever else wants what the running reply asks of the user. */
export function useAskedBy(): string | undefined {
  const chat = useChat();
  const asker = chat.chatRows.use((rows) => otherAsker(chat, rows));
  return asker?.name ?? undefined;
}
