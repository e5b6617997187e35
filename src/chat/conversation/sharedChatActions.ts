/*
 * Handles what a member of a shared chat can run into: leaving it, being refused by the server,
 * and needing consent for a chat stored in the other region. Refusals are sorted by code first and
 * by status second, and the boolean result tells the caller whether the error has been dealt with.
 * Work that waits for an answer checks afterwards that the chat is still shown.
 */
import { AI_DATA_CONSENT_REQUIRED, ApiError, PHONE_VERIFICATION_REQUIRED } from '@/api/request/apiError';
import { queryClient } from '@/cache/queryClient';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { showSheet } from '@/chat/state/openSheets';
import { noteChatGone } from '@/conversations/threads/goneChats';
import { t } from '@/i18n/translation';
import { askCrossSite } from '@/settings/cross-site/crossSiteConsent';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { leaveConversation } from '@/sharing/membership/leaveConversation';
import { membersQueryKey } from '@/sharing/membership/membersQuery';

export async function leaveChat(chat: OpenChat) {
  // The flag also keeps a second tap from sending another request. It is cleared only on failure,
  // since success opens a new chat.
  if (isNewChat(chat) || chat.leavingChat.get()) return;
  const isShown = stillShown(chat);
  chat.leavingChat.set(true);
  try {
    await leaveConversation(queryClient, chat.conversationId.get(), chat.user.id);
  } catch {
    if (!isShown()) return;
    chat.leavingChat.set(false);
    chat.surroundings.toast.show(t('chatMembers.leaveFailed'), 'error');
    return;
  }
  if (!isShown()) return;
  showSheet(chat, null);
  chat.surroundings.openNewChat();
}

/**
 * Tells a guest of a shared chat why the server refused a request. Returns false if the refusal has nothing to
 * do with being a guest.
 */
export function noteMemberRefusal(chat: OpenChat, code: string | null | undefined, status = 0): boolean {
  if (!isGuestRole(chat.memberRole.get())) return false;
  const id = chat.conversationId.get();
  const showInfo = (text: string) => chat.surroundings.toast.info(text);
  switch (code) {
    case 'MEMBER_FILE_REFUSED':
      showInfo(t('chatMembers.fileRefused'));
      return true;
    case 'MEMBER_READ_ONLY':
    case 'MEMBER_TEXT_ONLY':
      showInfo(t(code === 'MEMBER_READ_ONLY' ? 'chatMembers.readOnly' : 'chatMembers.notHere'));
      // The refusal suggests that the known role is outdated, so the members and the chat's record
      // are marked stale.
      void queryClient.invalidateQueries({ queryKey: membersQueryKey(id) });
      void queryClient.invalidateQueries({ queryKey: ['bot-conversation', id] });
      return true;
    // Returned here because these refusals could carry status 403, which the check below would
    // take for a lost chat.
    case AI_DATA_CONSENT_REQUIRED:
    case PHONE_VERIFICATION_REQUIRED:
      return false;
  }
  // Without one of the codes above, status 404 means that the chat is gone for this guest, while
  // 500 returns false and is left to the caller.
  if (code !== 'ACCESS_DENIED' && status !== 403 && status !== 404) return false;
  noteChatGone(id);
  return true;
}

export const handleMemberFailure = (chat: OpenChat, error: unknown): boolean =>
  error instanceof ApiError && noteMemberRefusal(chat, error.code, error.status);

/**
 * Asks for consent to use a chat that is stored in the other region (mainland or international), because
 * reading its messages or sending one was refused without it.
 */
export async function allowCrossSite(chat: OpenChat, refused: 'reading' | 'sending') {
  const isShown = stillShown(chat);
  const answer = await askCrossSite(chat.user.id, 'relay');
  if (!isShown()) return;
  // Only 'unavailable' gets a message; like each other answer except 'granted', it then ends at
  // the next line.
  if (answer === 'unavailable') chat.surroundings.toast.show(t('settings.aiDataSharingFailed'), 'error');
  if (answer !== 'granted') return;
  // Reading is simply repeated. A refused message isn't sent again here; the user only gets a
  // notice.
  if (refused === 'reading') void rereadHistory(chat);
  else chat.surroundings.toast.info(t('settings.crossSiteResend'));
}
