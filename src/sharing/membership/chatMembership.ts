/*
 * Merges the list of chats, the chat's record and the list of members into one description of who
 * is in a chat. `chatRole` settles the user's role first, since the owner may depend on it. A
 * loaded list of members takes precedence, and until then the thread's count and preview stand in.
 */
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
  /** Without the owner. */
  count: number;
  /** With the owner. */
  total: number;
  /** The owner first. Only some of the members until all are loaded. */
  people: readonly Person[];
  /** In the list of chats. */
  pinned: boolean;
};

type MembershipFacts = Omit<RoleFacts, 'roleInMemberList' | 'thread'> & {
  access?: { readonly role?: ChatRole | null; readonly owner?: Person | null } | null;
  thread?: ThreadItem;
  memberList?: ConversationMembers;
  me: Person | null;
};

export function chatMembership(conversationId: string, facts: MembershipFacts): MembershipState {
  const { access, thread, memberList, me } = facts;
  // A loaded list cancels `wasGuest`. Otherwise an old guest mark would still yield "viewer" for a
  // list without `my_role`, even if the thread shows an own chat.
  const role = conversationId
    ? chatRole({ ...facts, roleInMemberList: memberList?.my_role, wasGuest: facts.wasGuest && !memberList })
    : null;
  const threadOwner = thread && isGuestRole(thread.share_role) ? thread.owner : undefined;
  // The user counts as the owner only if no source names one and the role is "owner". Null means
  // not known yet, and `total` then leaves the owner out.
  const owner = memberList?.owner ?? access?.owner ?? threadOwner ?? (role === 'owner' ? me : null);
  const members = memberList?.members ?? [];
  // Before the list has loaded, this can exceed the number of people known, because the thread
  // contains only a preview.
  const count = memberList ? members.length : (thread?.members?.count ?? 0);
  const others = memberList ? members : thread ? threadPeople(thread, me?.user_id ?? '') : [];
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
