import { api } from '@/api/api';
import { apiErrorCode, isNotFound } from '@/api/request/apiError';
import { SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { isUnanswered } from '@/lib/failure';
import { type MemberRow, memberRoster } from '../membership/memberRoster';
import { sharePanelT } from '../texts/shareTexts';

export function memberFailureText(failure: unknown): string {
  const texts = sharePanelT();
  switch (apiErrorCode(failure)) {
    case 'SHARE_NOT_FRIEND':
      return texts.notFriend;
    case 'TOO_MANY_MEMBERS':
      return texts.tooManyMembers;
    case 'NOT_SHAREABLE':
      return texts.notShareable;
    default:
      return texts.saveFailed;
  }
}

/**
 * Returns the remaining members; null if the answer doesn't contain them. A member who has already left isn't
 * a failure.
 */
export async function removeFromChat(
  conversationId: string,
  userId: string,
  ownerId: string,
  roster: readonly MemberRow[],
): Promise<readonly MemberRow[] | null> {
  try {
    return memberRoster(await api.removeConversationMember(conversationId, userId, { ownerId }));
  } catch (failure) {
    if (!isNotFound(failure)) throw failure;
    return roster.filter((one) => one.user_id !== userId);
  }
}

/**
 * A request without an answer may have been carried out, so this asks who is in the chat. Null if the server
 * has refused the change.
 */
export async function rosterAfterFailure(
  failure: unknown,
  conversationId: string,
  ownerId: string,
): Promise<readonly MemberRow[] | null> {
  if (!isUnanswered(failure)) return null;
  const options = { ownerId, timeoutMs: SHORT_TIMEOUT_MS };
  return memberRoster(await api.getConversationMembers(conversationId, options).catch(() => null));
}
