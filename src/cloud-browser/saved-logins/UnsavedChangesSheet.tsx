import { useLeaveGuard } from '@/auth/profile/useLeaveGuard';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';

/** Asks before leaving a form with unsaved text, because card numbers and passwords aren't kept as drafts. */
export function UnsavedChangesSheet({ hasChanges }: { hasChanges: boolean }) {
  const { asking, leave, stay } = useLeaveGuard({ dirty: hasChanges, busy: false });
  return <DiscardSheet visible={asking} onDiscard={leave} onClose={stay} />;
}
