import { useLeaveGuard } from '@/auth/profile/useLeaveGuard';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';

/** Asks before a form is left with what was typed: numbers and passwords are kept nowhere until they are saved. */
export function LeaveQuestion({ isTyped }: { isTyped: boolean }) {
  const { asking, leave, stay } = useLeaveGuard({ dirty: isTyped, busy: false });
  return <DiscardSheet visible={asking} onDiscard={leave} onClose={stay} />;
}
