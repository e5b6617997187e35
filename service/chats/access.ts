import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiContext, refuse, textOf } from '../core/http';
import type { State } from '../families';
import type { Conversation } from './state';

export type Role = 'owner' | 'member' | 'viewer';

export const roleIn = (conversation: Conversation, accountId: string): Role | null =>
  conversation.ownerId === accountId
    ? 'owner'
    : (conversation.members.find((one) => one.accountId === accountId)?.role ?? null);

/** Who was let in later may have been given only what came after. `time`: when something was written. */
export function mayRead({ members }: Conversation, accountId: string, time: string): boolean {
  const member = members.find((one) => one.accountId === accountId);
  return member?.history !== 'new' || time >= member.joinedAt;
}

export const readableMessages = (conversation: Conversation, accountId: string) =>
  conversation.messages.filter((one) => mayRead(conversation, accountId, one.timestamp));

/** Everybody who sees the conversation. */
export const audienceOf = ({ ownerId, members }: Conversation) => [
  ownerId,
  ...members.map((one) => one.accountId),
];

/** The app tells a chat that is gone from one of somebody else by these very words. */
export function openConversation(state: State, account: Account, id: string): Conversation {
  const conversation = state.chats.conversations.find((one) => one.id === id);
  if (!conversation) return refuse(404, 'Conversation not found');
  return roleIn(conversation, account.id) ? conversation : refuse(403, 'Access denied');
}

/** The same for those who may write in it. */
export function writableConversation(state: State, account: Account, id: unknown): Conversation {
  const conversation = openConversation(state, account, textOf(id));
  if (roleIn(conversation, account.id) === 'viewer') refuse(403, { code: 'MEMBER_READ_ONLY' });
  return conversation;
}

/** The conversation a call names, for anybody who may read it. */
export function conversationOf(state: State, c: ApiContext) {
  const account = signedIn(c);
  return { account, conversation: openConversation(state, account, c.req.param('id') ?? '') };
}

export function requireOwner(conversation: Conversation, account: Account) {
  if (conversation.ownerId !== account.id) refuse(403, 'Access denied: only the owner can do this');
}
