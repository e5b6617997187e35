import { activityStore } from '@/conversations/activity/activityStore';
import { useLocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import { askRecordsOf } from '@/render/cards/questions/askRecords';

/** Whether what runs in a chat stands still until the user has allowed or answered something there. */
export function useAsksInChat(conversationId: string): boolean {
  const needsLeave = useLocalToolConfirm(conversationId) !== undefined;
  const needsAnswer = activityStore.use(({ activities }) =>
    askRecordsOf(activities.get(conversationId)?.reply.tools ?? [], true).some(({ live }) => live),
  );
  return needsLeave || needsAnswer;
}
