/*
 * Decides who may open, read, write or manage a conversation. The role comes from the conversation
 * itself, and the openers build on it: they look the chat up, refuse strangers, then hand it to
 * the caller. Message-level reading is a second filter that does not check membership, so a caller
 * opens the chat first.
 */
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiContext, refuse, textOf } from '../core/http';
import type { State } from '../features';
import type { Conversation } from './state';

type Role = 'owner' | 'member' | 'viewer';

/**
 * The owner is matched before the member list and needs no entry in it; null means no access at
 * all.
 */
export const roleIn = (conversation: Conversation, accountId: string): Role | null =>
  conversation.ownerId === accountId
    ? 'owner'
    : (conversation.members.find((one) => one.accountId === accountId)?.role ?? null);

/** Whether the account may read something written at `time`: new members may be limited to later messages. */
export function mayRead({ members }: Conversation, accountId: string, time: string): boolean {
  // Without an entry, as for the owner, the first test already passes. Times compare as strings,
  // so both must share one sortable format; a message written exactly at `joinedAt` is readable.
  const member = members.find((one) => one.accountId === accountId);
  return member?.history !== 'new' || time >= member.joinedAt;
}

export const readableMessages = (conversation: Conversation, accountId: string) =>
  conversation.messages.filter((one) => mayRead(conversation, accountId, one.timestamp));

export const audienceOf = ({ ownerId, members }: Conversation) => [
  ownerId,
  ...members.map((one) => one.accountId),
];

/** The client recognises "deleted" and "no access" by these exact texts. */
export function openConversation(state: State, account: Account, id: string): Conversation {
  const conversation = state.chats.conversations.find((one) => one.id === id);
  if (!conversation) return refuse(404, 'Conversation not found');
  return roleIn(conversation, account.id) ? conversation : refuse(403, 'Access denied');
}

/**
 * Viewers get through opening and are stopped here, with a code instead of a text.
 */
export function writableConversation(state: State, account: Account, id: unknown): Conversation {
  const conversation = openConversation(state, account, textOf(id));
  if (roleIn(conversation, account.id) === 'viewer') refuse(403, { code: 'MEMBER_READ_ONLY' });
  return conversation;
}

export function conversationOf(state: State, c: ApiContext) {
  const account = signedIn(c);
  return { account, conversation: openConversation(state, account, c.req.param('id') ?? '') };
}

export function requireOwner(conversation: Conversation, account: Account) {
  if (conversation.ownerId !== account.id) refuse(403, 'Access denied: only the owner can do this');
}
