/*
 * Builds a chat member with full history and nothing unread; `given` comes last and overrides the
 * defaults.
 */
import { serverTime } from '../core/time';
import type { Member } from './state';

export const newMember = (accountId: string, role: Member['role'], given: Partial<Member> = {}): Member => ({
  accountId,
  role,
  history: 'all',
  joinedAt: serverTime(),
  pinned: false,
  unread: 0,
  ...given,
});
