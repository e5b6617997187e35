import { useBrowserLogins } from '@/browser/sign-in/loginNotes';
import { activityStore } from '@/conversations/activity/activityStore';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { useLocalToolConfirm } from '@/conversations/turns/localToolConfirms';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { askRecordsOf } from '@/render/cards/questions/askRecords';
import { getToolDisplayStatus } from '@/render/steps/rows/toolRows';
import { useSharedVoiceCall, type VoiceCallSession } from './session/sharedCall';
import { VOICE_COPY, type VoiceCopy } from './voiceCopy';

function isAsking(steps: readonly ToolRow[] = []): boolean {
  const last = steps.at(-1);
  const needsHands = last !== undefined && getToolDisplayStatus(last) === 'waiting';
  return needsHands || askRecordsOf(steps, true).some(({ live }) => live);
}

/** Whether what runs in a chat stands still until the user has allowed, answered or done something. */
function useWaitsForUser(conversationId: string): boolean {
  const needsLeave = useLocalToolConfirm(conversationId) !== undefined;
  const needsHelp = useBrowserLogins(conversationId).some(({ status }) => status === 'pending');
  const needsAnswer = activityStore.use(({ activities }) =>
    isAsking(activities.get(conversationId)?.reply.tools),
  );
  return needsLeave || needsHelp || needsAnswer;
}

type CallStatus = {
  text: string;
  /** The text says that. */
  needsUser: boolean;
};

/** What a view says of the call. A task that waits for the user is not being worked on. */
export function useCallStatus(statusOf: (call: VoiceCallSession, copy: VoiceCopy) => string): CallStatus {
  const { t } = useTranslation();
  const copy = useCopy(VOICE_COPY);
  const waits = useWaitsForUser(useSharedVoiceCall(({ conversationId }) => conversationId));
  const working = waits ? t('computer.statusNeedYou') : copy.working;
  const text = useSharedVoiceCall((call) => statusOf(call, { ...copy, working }));
  return { text, needsUser: waits && text === working };
}
