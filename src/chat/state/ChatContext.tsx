import { createContext, use } from 'react';
import type { OpenChat } from '@/chat/openChat';

export const ChatContext = createContext<OpenChat | null>(null);

/** The returned object never changes: subscribe to its values with `use`. */
export function useChat(): OpenChat {
  const chat = use(ChatContext);
  if (!chat) throw new Error('useChat must be used within a chat');
  return chat;
}
