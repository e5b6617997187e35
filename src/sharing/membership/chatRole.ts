import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { isGuestRole } from './chatPeople';

export type ChatRole = 'owner' | 'viewer' | 'member';

/** What several sources say about the user's role in a chat. Missing fields aren't known yet. */
export type RoleFacts = {
  roleInMemberList?: ChatRole | null;
  /** From the chat's record; null in the user's own chats. */
  access?: { readonly role?: string | null } | null;
  thread?: Pick<ThreadItem, 'share_role'>;
  /** The user was a guest when this chat was last open. */
  wasGuest?: boolean;
  membersFailed?: boolean;
};

export function chatRole({
  roleInMemberList,
  access,
  thread,
  wasGuest,
  membersFailed,
}: RoleFacts): ChatRole | null {
  const guestRole = [access?.role, thread?.share_role].find(isGuestRole);
  const knownRole = roleInMemberList ?? guestRole;
  if (knownRole) return knownRole;
  if (wasGuest) return 'viewer';
  // If the members can't be loaded either, the chat is most likely the user's own.
  const isOwn = thread !== undefined || access === null || access?.role === 'owner';
  return isOwn || membersFailed ? 'owner' : null;
}
