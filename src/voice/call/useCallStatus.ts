import { useBrowserLogins } from '@/cloud-browser/sign-in/loginNotes';
import { useChatNeedsUser } from '@/computers/in-chat/useChatNeedsUser';
import { activityStore } from '@/conversations/activity/activityStore';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { getToolDisplayStatus } from '@/render/steps/rows/toolRows';
import { useSharedVoiceCall, type VoiceCallSession } from './session/sharedCall';
import { VOICE_COPY, type VoiceCopy } from './voiceCopy';

/** True if a reply in this chat needs the user: for a permission, an answer or a step at the computer. */
function useWaitsForUser(conversationId: string): boolean {
  const hasQuestion = useChatNeedsUser(conversationId);
  const needsHelp = useBrowserLogins(conversationId).some(({ status }) => status === 'pending');
  const needsStep = activityStore.use(({ activities }) => {
    const last = activities.get(conversationId)?.reply.tools?.at(-1);
    return last !== undefined && getToolDisplayStatus(last) === 'waiting';
  });
  return hasQuestion || needsHelp || needsStep;
}

type CallStatus = {
  text: string;
  needsUser: boolean;
};

/** A task that waits for the user isn't shown as work in progress. */
export function useCallStatus(statusOf: (call: VoiceCallSession, copy: VoiceCopy) => string): CallStatus {
  const { t } = useTranslation();
  const copy = useCopy(VOICE_COPY);
  const isWaiting = useWaitsForUser(useSharedVoiceCall(({ conversationId }) => conversationId));
  const text = useSharedVoiceCall((call) => statusOf(call, copy));
  const needsUser = isWaiting && text === copy.working;
  return { text: needsUser ? t('computer.statusNeedYou') : text, needsUser };
}
