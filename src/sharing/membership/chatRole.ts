import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { isGuestRole } from './chatPeople';

export type ChatRole = 'owner' | 'viewer' | 'member';

/** What several sources say about the user's role. Missing fields aren't known yet. */
export type RoleFacts = {
  listed?: ChatRole | null;
  /** From the chat's record; null in the user's own chats. */
  access?: { readonly role?: string | null } | null;
  thread?: Pick<ThreadItem, 'share_role'>;
  wasGuest?: boolean;
  hasNoList?: boolean;
};

export function chatRole({ listed, access, thread, wasGuest, hasNoList }: RoleFacts): ChatRole | null {
  const asGuest = [access?.role, thread?.share_role].find(isGuestRole);
  if (listed ?? asGuest) return listed ?? asGuest ?? null;
  if (wasGuest) return 'viewer';
  return thread || access === null || access?.role === 'owner' || hasNoList ? 'owner' : null;
}
