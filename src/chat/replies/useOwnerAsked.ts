/*
 * Picks the text that tells a guest what the chat's owner has to do first. A waiting tool
 * confirmation goes before a pending browser login; without either, or for other members, the
 * result is undefined.
 */
import { useChat } from '@/chat/state/ChatContext';
import { useBrowserLogins } from '@/cloud-browser/sign-in/loginNotes';
import { useLocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import { useTranslation } from '@/i18n/translation';
import { isGuestRole } from '@/sharing/membership/chatPeople';

export function useOwnerAsked(): string | undefined {
  const chat = useChat();
  const { t } = useTranslation();
  const id = chat.conversationId.use();
  const ofGuest = chat.memberRole.use(isGuestRole);
  const needsLeave = useLocalToolConfirm(id) !== undefined;
  const needsHelp = useBrowserLogins(id).some(({ status }) => status === 'pending');
  // Returns only after the hooks above, which must run in the same order on every render.
  if (!ofGuest) return undefined;
  if (needsLeave) return t('chat.ownerAllowsFirst');
  return needsHelp ? t('chat.waitsForOwner') : undefined;
}
