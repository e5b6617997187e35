import type { OpenChat } from '@/chat/openChat';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { displayItems } from './displayItems';

/**
 * Whether an unsaved reply belongs to the turn that is still running: no other message follows it. The turn
 * goes on after a reply when another bot answers, too.
 */
export function isInLiveTurn(chat: OpenChat, { id, persisted, metadata }: ChatRow): boolean {
  if (!chat.run.get().isLive || persisted || metadata?.sender) return false;
  const rows = displayItems(chat, chat.chatRows.get());
  const index = rows.findLastIndex((row) => row.id === id);
  const later = rows.slice(index + 1);
  return index >= 0 && !later.some((row) => row.role === 'user' && !row.steerWaiting);
}
