import { usePathname } from 'expo-router';
import { Fragment, memo, useEffect } from 'react';
import type { User } from '@/api/session/session';
import { useAuth } from '@/auth/AuthProvider';
import { PhoneGate } from '@/auth/phone-gate/PhoneGate';
import { rescueTextsOfGoneChat } from '@/chat/leaving/goneChat';
import { rescueProjectTexts } from '@/chat/leaving/rescueProjectTexts';
import { rescueUnsentMessages } from '@/chat/leaving/rescueUnsentMessages';
import { openNewChatInstead } from '@/chat/requests/chatRoutes';
import { sendOutboxOf, sendQuestionsOfClosedChats } from '@/chat/sendWithoutScreen';
import { GoneChatObserver } from '@/conversations/threads/GoneChatObserver';
import { silenceVoiceMessage } from '@/files/sent/useVoicePlayback';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { sendUnsentRoomMessages } from '@/rooms/following/sendUnsentRoomMessages';
import { useToast } from '@/ui/notices/useToast';
import { UpdatePrompt } from '@/update/native/UpdatePrompt';
import { UpdateNotice } from '@/update/notices/UpdateNotice';
import { WhatsNewSheet } from '@/update/notices/WhatsNewSheet';
import { useCallOfAccount } from '@/voice/call/session/useCallOfAccount';
import { InterruptedProjectUploads } from '@/work/projects/useProjectUploads';
import { AfterFirstScreen } from './AfterFirstScreen';
import { BackgroundSync } from './BackgroundSync';
import { LiveActivityBridge } from './LiveActivityBridge';

function StopVoiceMessagesOnNewPage() {
  const path = usePathname();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the cleanup stops the sound when the path changes
  useEffect(() => () => silenceVoiceMessage(), [path]);
  return null;
}

function SendUnsentMessages({ user }: { user: User }) {
  const toast = useToast();
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each user
  useEffect(() => {
    void sendUnsentRoomMessages(user, toast);
    return combineUnsubscribes(
      rescueUnsentMessages((id) => sendOutboxOf(id, toast)),
      sendQuestionsOfClosedChats(toast),
    );
  }, []);
  return null;
}

/** What runs or appears independently of the page: background work, notices and sheets of the whole app. */
export const BesideScreens = memo(function BesideScreens() {
  const { user } = useAuth();
  useCallOfAccount(user?.id ?? null);
  useEffect(rescueProjectTexts, []);
  return (
    <>
      <StopVoiceMessagesOnNewPage />
      <LiveActivityBridge />
      <GoneChatObserver moveWords={rescueTextsOfGoneChat} openNewChat={openNewChatInstead} />
      <AfterFirstScreen>
        <BackgroundSync />
        {user?.id && (
          <Fragment key={user.id}>
            <InterruptedProjectUploads />
            <SendUnsentMessages user={user} />
          </Fragment>
        )}
        <UpdatePrompt />
        {user?.id && <WhatsNewSheet userId={user.id} />}
        <UpdateNotice />
      </AfterFirstScreen>
      <PhoneGate />
    </>
  );
});
