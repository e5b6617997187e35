import { useIsLive } from '@/chat/live/run';
import type { OpenChat } from '@/chat/openChat';
import { useWaitingMessages } from '@/chat/sending/queue/chatOutbox';
import { afterTurnQueue } from '@/chat/sending/queue/outboxViews';
import { displayItems } from '@/chat/transcript/displayItems';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { isGuestRole } from '@/sharing/membership/chatPeople';

const NONE: ReadonlySet<string> = new Set();

/** Others can't be written anew: nothing was asked, or more than one thing. */
export const answersOneMessage = ({ steers, metadata }: ChatRow): boolean =>
  !steers?.length && !metadata?.scheduled_task && !metadata?.voice;

/** Only the end of a chat at rest can be taken back and written anew, and only by its owner. */
export function useTurnChange(chat: OpenChat, row: ChatRow): 'never' | 'later' | 'now' {
  const ofGuest = chat.memberRole.use(isGuestRole);
  const isLive = useIsLive(chat);
  const buildRunning = chat.runningBuilds.use((builds) => builds.size > 0);
  const items = useWaitingMessages(chat);
  const isLast = chat.chatRows.use((rows) => !isLive && displayItems(chat, rows).at(-1)?.id === row.id);
  const hasQueue = afterTurnQueue(items, [], NONE).length > 0;
  if (!isLast || ofGuest) return 'never';
  return buildRunning || hasQueue ? 'later' : 'now';
}

export const useMayChangeTurn = (chat: OpenChat, row: ChatRow): boolean => useTurnChange(chat, row) === 'now';
