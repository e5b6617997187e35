import { openChatById } from '@/chat/requests/chatRoutes';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';
import { VoiceCallElsewhere } from '@/voice/call/VoiceCallElsewhere';
import type { DrawerNavigation } from './useDrawerNavigation';

/** The open drawer covers the page's call bar, so the drawer shows the call itself. */
export function CallInDrawer({ leave }: Pick<DrawerNavigation, 'leave'>) {
  const conversationId = useSharedVoiceCall((call) => call.conversationId);
  return (
    conversationId !== '' && <VoiceCallElsewhere onOpen={() => leave(() => openChatById(conversationId))} />
  );
}
