/*
 * Removes an account together with what it owns in the other parts of the state. Friendships,
 * conversations, routines, files and sessions go through functions of their own, while the other
 * lists are simply filtered by the account's id.
 */
import { deleteConversations } from '../chats/deleteConversations';
import type { Service } from '../core/service';
import { endFriendship } from '../rooms/friends';
import { endAllSessions } from './sessions';
import type { Account } from './state';

export function deleteAccount(service: Service, { id }: Account) {
  const { state, files, routines } = service;
  const isOwn = (one: { accountId: string }) => one.accountId === id;
  for (const { from, to } of state.rooms.friendships)
    if ([from, to].includes(id)) endFriendship(service, from, to);
  // The whole room goes as soon as one of its views belongs to the account, also for the others in
  // it.
  state.rooms.rooms = state.rooms.rooms.filter(({ views }) => !views.some((one) => one.accountId === id));
  deleteConversations(
    service,
    state.chats.conversations.filter(({ ownerId }) => ownerId === id),
  );
  // Chats of other owners stay; the account only leaves their members.
  for (const chat of state.chats.conversations)
    chat.members = chat.members.filter(({ accountId }) => accountId !== id);
  for (const routine of state.routines.routines.filter(isOwn)) routines.delete(routine);
  // Comes before the list is filtered, because the loop finds the files through their entries.
  for (const file of state.files.library.filter(isOwn)) files.deleteLibraryFile(file);
  state.files.library = state.files.library.filter((one) => !isOwn(one));
  state.apps.apps = state.apps.apps.filter((one) => !isOwn(one));
  state.sharing.shares = state.sharing.shares.filter(({ ownerId }) => ownerId !== id);
  state.community.posts = state.community.posts.filter(({ authorId }) => authorId !== id);
  state.community.comments = state.community.comments.filter(({ authorId }) => authorId !== id);
  endAllSessions(state.account, id);
  state.account.accounts = state.account.accounts.filter((one) => one.id !== id);
  state.push.tokens = state.push.tokens.filter((one) => !isOwn(one));
}
