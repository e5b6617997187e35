import type { Person } from '@/api/records/people';
import type { ThreadItem } from '@/conversations/threads/threadRecords';

/** A guest is in a chat that somebody else owns. */
export const isGuestRole = (role: unknown) => role === 'viewer' || role === 'member';

export const isGuestThread = ({ kind, share_role }: Pick<ThreadItem, 'kind' | 'share_role'>) =>
  kind === 'chat' && isGuestRole(share_role);

export const isSharedThread = (thread: ThreadItem): boolean =>
  thread.kind === 'chat' && ((thread.members?.count ?? 0) > 0 || isGuestThread(thread));

/** Only the members whom the list of chats contains. For guests, the owner comes first. */
export function threadPeople(thread: ThreadItem, userId: string): readonly Person[] {
  const people = thread.members?.preview ?? [];
  const { owner } = thread;
  if (!isGuestThread(thread)) return people;
  return [
    ...(owner ? [owner] : []),
    ...people.filter(({ user_id }) => user_id !== owner?.user_id && user_id !== userId),
  ];
}
