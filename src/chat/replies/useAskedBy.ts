import { useChat } from '@/chat/state/ChatContext';
import { otherAsker } from './otherAsker';

/** Returns the name of the other member for whom the running reply asks the user something. */
export function useAskedBy(): string | undefined {
  const chat = useChat();
  const asker = chat.chatRows.use((rows) => otherAsker(chat, rows));
  return asker?.name ?? undefined;
}
