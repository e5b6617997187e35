import { useChat } from '@/chat/state/ChatContext';
import { useUnread } from '@/ui/controls/unread';
import { PressGuard } from '@/ui/sheets/PressGuard';

/** A page may have its visitors tap on and on, and then lead them here: none of those taps sends what it has worded. */
export function ProposalGuard() {
  const proposed = useChat().proposed.use();
  const { isUnread, noteTap } = useUnread(true, proposed && `${proposed.at}`);
  return isUnread && <PressGuard onTap={noteTap} />;
}
