/*
 * Decides whether people can be added to the current chat, which needs at least one row that isn't
 * pending and none of several exclusions.
 */
import { mainlandNetwork } from '@/api/origins/networkHints';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { useIsAboutSomething } from './aboutSomething';
import { useThreadFacts } from './threadFacts';

export function useCanAddPeople(): boolean {
  const chat = useChat();
  const ofOthers = chat.memberRole.use(isGuestRole);
  const hasSavedRows = chat.chatRows.use((rows) => rows.some(({ pending }) => !pending));
  const amongBots = chat.record.use(isBotChat);
  const isAboutSomething = useIsAboutSomething(chat);
  const { isAssistantThread, incognito, keptAtMainland } = useThreadFacts();
  // The hooks above run unconditionally to keep their order between renders; mainlandNetwork is
  // asked last, only if nothing else has decided.
  return (
    hasSavedRows &&
    !(ofOthers || isAssistantThread || incognito || amongBots || isAboutSomething) &&
    !(keptAtMainland || mainlandNetwork())
  );
}
