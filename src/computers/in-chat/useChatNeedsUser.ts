import { activityStore } from '@/conversations/activity/activityStore';
import { useLocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import { askRecordsOf } from '@/render/cards/questions/askRecords';

/** Whether the chat's reply waits for the user's approval or answer. */
export function useChatNeedsUser(conversationId: string): boolean {
  const needsApproval = useLocalToolConfirm(conversationId) !== undefined;
  const needsAnswer = activityStore.use(({ activities }) =>
    askRecordsOf(activities.get(conversationId)?.reply.tools ?? [], 'all').some(({ live }) => live),
  );
  return needsApproval || needsAnswer;
}
