import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { displayItems } from './displayItems';

/**
 * Whether an unsaved reply belongs to the turn that is still running, for example because a bot has taken
 * over.
 */
export function isInLiveTurn(chat: OpenChat, { id, persisted, metadata }: ChatRow): boolean {
  if (!chat.run.get().isLive || persisted || metadata?.sender) return false;
  const isPrompt = (row: ChatRow) => row.role === 'user' && !row.steerWaiting;
  const rows = displayItems(chat, chat.chatRows.get());
  return rows.findLast((row) => row.id === id || isPrompt(row))?.id === id;
}
