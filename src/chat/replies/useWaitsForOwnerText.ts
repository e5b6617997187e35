/*
 * Combines the member's role, the local tool confirmation and the browser logins of the current
 * conversation into one translated line, or undefined. It changes by itself when one of them does,
 * as all are read through hooks.
 */
import { useChat } from '@/chat/state/ChatContext';
import { useBrowserLogins } from '@/cloud-browser/sign-in/loginNotes';
import { useLocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import { useTranslation } from '@/i18n/translation';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** What guests of a shared chat read while the reply waits for the owner. */
export function useWaitsForOwnerText(): string | undefined {
  const chat = useChat();
  const { t } = useTranslation();
  const id = chat.conversationId.use();
  const isGuest = chat.memberRole.use(isGuestRole);
  const needsApproval = useLocalToolConfirm(id) !== undefined;
  const needsSignIn = useBrowserLogins(id).some(({ status }) => status === 'pending');
  if (!isGuest) return undefined;
  // If both are pending, only the approval is named; the sign-in text follows once that is
  // settled.
  if (needsApproval) return t('chat.ownerAllowsFirst');
  return needsSignIn ? t('chat.waitsForOwner') : undefined;
}
