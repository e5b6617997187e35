import type { Person } from '@/api/records/people';
import type { ThreadItem } from '@/conversations/threads/threadRecords';

/** Whether this is the role of somebody in another user's chat. */
export const isGuestRole = (role: unknown) => role === 'viewer' || role === 'member';

export const isGuestThread = ({ kind, share_role }: Pick<ThreadItem, 'kind' | 'share_role'>) =>
  kind === 'chat' && isGuestRole(share_role);

/** Whether a chat has several members, no matter who owns it. */
export const isSharedThread = (thread: ThreadItem): boolean =>
  thread.kind === 'chat' && ((thread.members?.count ?? 0) > 0 || isGuestThread(thread));

/** The other members, as far as the list of chats contains them. For guests, the owner comes first. */
export function threadPeople(thread: ThreadItem, ownId: string): readonly Person[] {
  const people = thread.members?.preview ?? [];
  const { owner } = thread;
  if (!isGuestThread(thread)) return people;
  return [
    ...(owner ? [owner] : []),
    ...people.filter(({ user_id }) => user_id !== owner?.user_id && user_id !== ownId),
  ];
}
