import { createContext, use } from 'react';
import type { OpenChat } from '@/chat/openChat';

export const ChatContext = createContext<OpenChat | null>(null);

/** The chat on whose screen a view stands. It is always the same object: read its values with their `use`. */
export function useChat(): OpenChat {
  const chat = use(ChatContext);
  if (!chat) throw new Error('useChat must be used within a chat');
  return chat;
}
