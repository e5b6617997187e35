import { openChatById } from '@/chat/requests/chatRoutes';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';
import { VoiceCallElsewhere } from '@/voice/call/VoiceCallElsewhere';
import type { DrawerNavigation } from './useDrawerNavigation';

/** The open panel covers the call bar of the page. */
export function CallInDrawer({ leave }: Pick<DrawerNavigation, 'leave'>) {
  const conversationId = useSharedVoiceCall((call) => call.conversationId);
  return (
    conversationId !== '' && <VoiceCallElsewhere onOpen={() => leave(() => openChatById(conversationId))} />
  );
}
