import type { Person } from '@/api/records/people';
import type { ThreadItem } from '@/conversations/threads/threadRecords';

/** Somebody who may read, or also write in, a chat that belongs to another. */
export const isGuestRole = (role: unknown) => role === 'viewer' || role === 'member';

export const isGuestThread = ({ kind, share_role }: Pick<ThreadItem, 'kind' | 'share_role'>) =>
  kind === 'chat' && isGuestRole(share_role);

/** A chat that people have together, whoever of them owns it. */
export const isSharedThread = (thread: ThreadItem): boolean =>
  thread.kind === 'chat' && ((thread.members?.count ?? 0) > 0 || isGuestThread(thread));

/** The other people of a chat as far as the thread list names them. A guest sees the owner first. */
export function threadPeople(thread: ThreadItem, ownId: string): readonly Person[] {
  const people = thread.members?.preview ?? [];
  const { owner } = thread;
  if (!isGuestThread(thread)) return people;
  return [
    ...(owner ? [owner] : []),
    ...people.filter(({ user_id }) => user_id !== owner?.user_id && user_id !== ownId),
  ];
}
