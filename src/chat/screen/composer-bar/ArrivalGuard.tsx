import { useChat } from '@/chat/state/ChatContext';
import { useUnread } from '@/ui/controls/unread';
import { PressGuard } from '@/ui/sheets/PressGuard';

/** A page may have its visitors tap on and on, and then lead them here: none of those taps sends what it has worded. */
export function ArrivalGuard() {
  const { isUnread, noteTap } = useUnread(true, useChat().arrival.use());
  return isUnread && <PressGuard onTap={noteTap} />;
}
