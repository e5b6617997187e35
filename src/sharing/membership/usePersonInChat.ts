import { useQuery } from '@tanstack/react-query';
import { namesAmong, type Person } from '@/api/records/people';
import { useNameApart } from '@/conversations/threads/useNameApart';
import { membersQuery } from './membersQuery';

export type InChat = { conversationId: string; ownId: string };

/** Somebody in a chat, apart from all who are called alike there or elsewhere among the user's chats. */
export function usePersonInChat(person: Person, { conversationId, ownId }: InChat) {
  // The header of the chat reads them. Whoever left may have been called like somebody who is still there.
  const { data } = useQuery({ ...membersQuery(conversationId, ownId), enabled: false });
  const people = [...(data?.owner ? [data.owner] : []), ...(data?.members ?? [])];
  const known = people.find(({ user_id }) => user_id === person.user_id);
  const inChat = known ?? { ...person, name: namesAmong(people)(person) };
  return { ...inChat, name: useNameApart(inChat) };
}
