import { useRef } from 'react';
import { latestReply, replySteps } from '@/chat/from-other-screens/computerHandoffs';
import { reportHandoffDone, unsentDoneMessage } from '@/chat/from-other-screens/reportHandoffDone';
import { useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { useChat } from '@/chat/state/ChatContext';
import { cloudBrowserTools, cloudNeedsYou } from '@/cloud-browser/browserTools';
import { useBrowserLogins } from '@/cloud-browser/sign-in/loginNotes';
import { cloudScreenRoute } from '@/computers/computerRoutes';
import { CloudComputerTaskCard } from '@/computers/in-chat/CloudComputerTaskCard';
import { ComputerUsePanel } from '@/computers/in-chat/ComputerUsePanel';
import { localHandoffOf } from '@/computers/in-chat/handoffMessages';
import type { LocalHandoff } from '@/computers/in-chat/handoffStore';
import { LocalComputerHandoffCard } from '@/computers/in-chat/LocalComputerHandoffCard';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { pushPage } from '@/navigation/openRoutes';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { AskedBy } from './AskedBy';
import { KeptInView } from './KeptInView';

type ReplyProps = { row: ChatRow; live: boolean };

function useReplyComputers(row: ChatRow) {
  const chat = useChat();
  const conversationId = chat.conversationId.use();
  const ofGuest = chat.memberRole.use(isGuestRole);
  const isLatest = chat.chatRows.use((rows) => latestReply(chat, rows)?.id === row.id);
  const steps = replySteps(row);
  const handoff = isLatest ? localHandoffOf(steps) : null;
  return { conversationId, ofGuest, isLatest, steps, handoff };
}

export function ReplyComputerUse({ row, live }: ReplyProps) {
  const { conversationId, ofGuest, handoff } = useReplyComputers(row);
  if (ofGuest) return null;
  return <ComputerUsePanel conversationId={conversationId} reply={row} streaming={live} handoff={handoff} />;
}

export function ReplyHandoffs({ row, live }: ReplyProps) {
  const { conversationId, ofGuest, isLatest, steps, handoff } = useReplyComputers(row);
  const hasRequest = useBrowserLogins(conversationId).some(({ status }) => status === 'pending');
  const inCloud = cloudBrowserTools(steps);
  const isAsking = isLatest && !hasRequest && cloudNeedsYou(inCloud, live);
  // Old replies don't show the computer, but a card that appeared while the computer worked stays.
  const showsCloud = useRef(false);
  showsCloud.current ||= inCloud.length > 0 && (live || isAsking);
  if (ofGuest) return null;
  return (
    <>
      {showsCloud.current && (
        <KeptInView asks={isAsking && !live}>
          {isAsking && <AskedBy />}
          <CloudComputerTaskCard
            live={live}
            asking={isAsking}
            conversationId={conversationId}
            onOpen={() =>
              pushPage(cloudScreenRoute(conversationId, { asConversation: true, takeover: live || isAsking }))
            }
          />
        </KeptInView>
      )}
      {handoff && (
        <KeptInView asks={!live}>
          <AskedBy />
          <HandoffCard handoff={handoff} conversationId={conversationId} />
        </KeptInView>
      )}
    </>
  );
}

type HandoffCardProps = { handoff: LocalHandoff; conversationId: string };

function HandoffCard({ handoff, conversationId }: HandoffCardProps) {
  const chat = useChat();
  const message = unsentDoneMessage(useWaitingMessages(chat), handoff);
  return (
    <LocalComputerHandoffCard
      handoff={handoff}
      conversationId={conversationId}
      isDoneSent={message?.status === 'queued' || message?.status === 'sending'}
      onContinue={() => reportHandoffDone(chat, handoff)}
    />
  );
}
