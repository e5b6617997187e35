import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { isGuestRole } from './chatPeople';

export type ChatRole = 'owner' | 'viewer' | 'member';

/** What each source says of the user's part in a chat; what is left out isn't known yet. */
export type RoleFacts = {
  /** The list of its people. */
  listed?: ChatRole | null;
  /** The record of the chat: null in the user's own. */
  access?: { readonly role?: string | null } | null;
  thread?: Pick<ThreadItem, 'share_role'>;
  /** The user was seen as a guest there. */
  wasGuest?: boolean;
  /** Nobody could say who is in it. */
  hasNoList?: boolean;
};

/** What the user may do in a chat; null while that can't be told. */
export function chatRole({ listed, access, thread, wasGuest, hasNoList }: RoleFacts): ChatRole | null {
  const asGuest = [access?.role, thread?.share_role].find(isGuestRole);
  if (listed ?? asGuest) return listed ?? asGuest ?? null;
  if (wasGuest) return 'viewer';
  return thread || access === null || access?.role === 'owner' || hasNoList ? 'owner' : null;
}
