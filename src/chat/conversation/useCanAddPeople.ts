import { mainlandNetwork } from '@/api/origins/networkHints';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { useThreadFacts } from './threadFacts';
import { useHasContext } from './useHasContext';

export function useCanAddPeople(): boolean {
  const chat = useChat();
  const isGuest = chat.memberRole.use(isGuestRole);
  const hasSavedRows = chat.chatRows.use((rows) => rows.some(({ pending }) => !pending));
  const isWithBots = chat.record.use(isBotChat);
  const hasContext = useHasContext(chat);
  const { isAssistantThread, incognito, keptAtMainland } = useThreadFacts();
  const isRestricted = isGuest || isAssistantThread || incognito || isWithBots || hasContext;
  const isOnMainland = keptAtMainland || mainlandNetwork();
  return hasSavedRows && !isRestricted && !isOnMainland;
}
