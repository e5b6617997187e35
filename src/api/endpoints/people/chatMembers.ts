/*
 * Reads and changes who belongs to a chat, and which computers its members may use. Each answer
 * goes through a reader: the first argument of `record` lists the fields an answer must have, the
 * second those that may be missing, so callers have to expect gaps. Changes that give the same
 * result when repeated go through `retryOnce`. Adding members instead looks up the current list
 * when it can't tell whether the request arrived.
 */
import { person } from '@/api/records/people';
import { path } from '@/api/request/callPaths';
import { type CallOptions, get, patch, post, put, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce, sendOrFind } from '@/api/request/lostAnswers';
import { anything, flag, id, list, nameText, oneOf, orNull, type Read, record, text } from '@/lib/readers';

/** A viewer reads the chat, a member also writes in it. */
export type MemberRole = 'viewer' | 'member';

/**
 * `user_id` is the one required field, because adding, changing and removing members all go by it.
 */
const member = record(
  { user_id: id },
  {
    name: nameText,
    username: text,
    avatar: text,
    role: oneOf('viewer', 'member'),
    /** "new": the member sees only messages from after they joined. */
    history: oneOf('new', 'all'),
  },
);

/**
 * `my_role` can be "owner", but a member's `role` can't: the owner comes in a field of their own.
 * The entries of `added` aren't checked, so nothing may be assumed about their fields.
 */
const members = record(
  {},
  {
    my_role: oneOf('owner', 'viewer', 'member'),
    owner: person,
    members: list(member),
    added: list(anything),
  },
);
export type ConversationMembers = Read<typeof members>;

const computer = record({ device_id: id }, { name: nameText, online: flag, platform: text });
/**
 * Shared by the saved choice and the suggested `default`, so that both have the shape that
 * `putMemberComputers` sends.
 */
const computerChoice = { cloud: flag, devices: list(id) };

const memberComputers = record(
  {},
  {
    my_role: text,
    /** False until the owner has saved a choice; `default` is only a suggestion. */
    set: flag,
    ...computerChoice,
    default: record({}, computerChoice),
    computers: list(computer),
  },
);
export type MemberComputers = Read<typeof memberComputers>;

type NewMembers = { user_ids: readonly string[]; role: MemberRole; history: 'new' | 'all' };

export const chatMemberCalls = {
  getConversationMembers: (conversationId: string, opts?: CallOptions) =>
    get(path`/conversations/${conversationId}/members`, members, opts),
  // The second function runs to find out whether the members were added after all. It returns an
  // answer like that of the post, or a false value if they weren't.
  addConversationMembers: (conversationId: string, body: NewMembers, opts?: CallOptions) => {
    const address = path`/conversations/${conversationId}/members`;
    return sendOrFind(
      () => post(address, body, orNull(members), opts),
      async () => {
        // `timeoutMs` comes after the spread, so the short limit replaces one set by the caller.
        const current = await get(address, members, { ...opts, timeoutMs: SHORT_TIMEOUT_MS });
        const added = current.members?.filter(({ user_id }) => body.user_ids.includes(user_id));
        // With `user_ids` of a and b and only a in the chat, 1 is not 2 and the result is false. A
        // missing member list also gives false. The ids must be distinct: a given twice would find
        // one member for a length of 2.
        return added?.length === body.user_ids.length && { ...current, added };
      },
    );
  },
  // Sends the wanted role, not a change relative to the old one, so a repeat does no harm. The
  // result can be null, because the reader accepts that as an answer.
  setConversationMemberRole: (conversationId: string, userId: string, role: MemberRole, opts?: CallOptions) =>
    retryOnce(() =>
      patch(path`/conversations/${conversationId}/members/${userId}`, { role }, orNull(members), opts),
    ),
  /** Passing the user's own id leaves the chat. */
  removeConversationMember: (conversationId: string, userId: string, opts?: CallOptions) =>
    retryOnce(() => remove(path`/conversations/${conversationId}/members/${userId}`, orNull(members), opts)),
  updateConversationMembership: (conversationId: string, body: { pinned?: boolean }, opts?: CallOptions) =>
    retryOnce(() => patch(path`/conversations/${conversationId}/membership`, body, anything, opts)),
  // Null and an empty id both become undefined, so no particular message is named then.
  markConversationMembershipRead: (conversationId: string, messageId?: string | null, opts?: CallOptions) =>
    post(
      path`/conversations/${conversationId}/membership/read`,
      { message_id: messageId || undefined },
      anything,
      opts,
    ),
  getMemberComputers: (conversationId: string, opts?: CallOptions) =>
    get(path`/conversations/${conversationId}/member-computers`, memberComputers, opts),
  // Needs both `cloud` and `devices`, also when just one of them changes. The answer has the same
  // form as that of `getMemberComputers`, so it can replace the state loaded before.
  putMemberComputers: (
    conversationId: string,
    body: { cloud: boolean; devices: readonly string[] },
    opts?: CallOptions,
  ) =>
    retryOnce(() =>
      put(path`/conversations/${conversationId}/member-computers`, body, memberComputers, opts),
    ),
};
