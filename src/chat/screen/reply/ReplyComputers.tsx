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
import { ScrolledIntoView } from './ScrolledIntoView';

type ReplyProps = { row: ChatRow; live: boolean };

function useReplyComputers(row: ChatRow) {
  const chat = useChat();
  const conversationId = chat.conversationId.use();
  const isGuest = chat.memberRole.use(isGuestRole);
  const isLatest = chat.chatRows.use((rows) => latestReply(chat, rows)?.id === row.id);
  const steps = replySteps(row);
  const handoff = isLatest ? localHandoffOf(steps) : null;
  return { conversationId, isGuest, isLatest, steps, handoff };
}

export function ReplyComputerUse({ row, live }: ReplyProps) {
  const { conversationId, isGuest, handoff } = useReplyComputers(row);
  if (isGuest) return null;
  return <ComputerUsePanel conversationId={conversationId} reply={row} streaming={live} handoff={handoff} />;
}

/** Cards with which the assistant asks the user to take over a computer. */
export function ReplyHandoffs({ row, live }: ReplyProps) {
  const { conversationId, isGuest, isLatest, steps, handoff } = useReplyComputers(row);
  const hasSignInRequest = useBrowserLogins(conversationId).some(({ status }) => status === 'pending');
  const cloudSteps = cloudBrowserTools(steps);
  const needsUser = isLatest && !hasSignInRequest && cloudNeedsYou(cloudSteps, live);
  // Old replies don't show the computer, but a card that appeared while the computer worked stays.
  const showsCloudCard = useRef(false);
  showsCloudCard.current ||= cloudSteps.length > 0 && (live || needsUser);
  if (isGuest) return null;
  return (
    <>
      {showsCloudCard.current && (
        <ScrolledIntoView needsAnswer={needsUser && !live}>
          {needsUser && <AskedBy />}
          <CloudComputerTaskCard
            live={live}
            asking={needsUser}
            conversationId={conversationId}
            onOpen={() =>
              pushPage(
                cloudScreenRoute(conversationId, { asConversation: true, takeover: live || needsUser }),
              )
            }
          />
        </ScrolledIntoView>
      )}
      {handoff && (
        <ScrolledIntoView needsAnswer={!live}>
          <AskedBy />
          <HandoffCard handoff={handoff} conversationId={conversationId} />
        </ScrolledIntoView>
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
