import type { ConversationMembers } from '@/api/endpoints/people/chatMembers';
import type { Person } from '@/api/records/people';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { isGuestRole, threadPeople } from './chatPeople';
import { type ChatRole, chatRole, type RoleFacts } from './chatRole';

type ChatMember = NonNullable<ConversationMembers['members']>[number];

export type MembershipState = {
  /** "" for a new chat that isn't saved yet. */
  conversationId: string;
  role: ChatRole | null;
  guest: boolean;
  owner: Person | null;
  /** Doesn't include the owner. Empty until loaded. */
  members: readonly ChatMember[];
  count: number;
  total: number;
  /** The owner first. Only some of the members until all are loaded. */
  people: readonly Person[];
  pinned: boolean;
};

type MembershipFacts = Omit<RoleFacts, 'listed' | 'thread'> & {
  access?: { readonly role?: ChatRole | null; readonly owner?: Person | null } | null;
  thread?: ThreadItem;
  list?: ConversationMembers;
  me: Person | null;
};

export function chatMembership(conversationId: string, facts: MembershipFacts): MembershipState {
  const { access, thread, list, me } = facts;
  const role = conversationId
    ? chatRole({ ...facts, listed: list?.my_role, wasGuest: facts.wasGuest && !list })
    : null;
  const ofThread = thread && isGuestRole(thread.share_role) ? thread.owner : undefined;
  const owner = list?.owner ?? access?.owner ?? ofThread ?? (role === 'owner' ? me : null);
  const members = list?.members ?? [];
  const count = list ? members.length : (thread?.members?.count ?? 0);
  const others = list ? members : thread ? threadPeople(thread, me?.user_id ?? '') : [];
  return {
    conversationId,
    role,
    guest: isGuestRole(role),
    owner,
    members,
    count,
    total: count + (owner ? 1 : 0),
    people: [...(owner ? [owner] : []), ...others.filter(({ user_id }) => user_id !== owner?.user_id)],
    pinned: thread?.pinned === true,
  };
}
